// The whole game from its start: a level is played to the end with nothing but presses on widgets.
#include "app/skip_first_battle.h"
#include "app/start_procedures.h"
#include "battle/scene/run_counters.h"
#include "battle/ui/hud_run.h"
#include "battle/units/hero.h"
#include "data/player/wallet.h"
#include "localserver/server.h"
#include "ui/screens/main/ui_main.h"
#include "util/loading.h"

namespace {

using Utils::UI::FindUI;

TEST(WholeLevel, IsPlayedByPressingWidgets) {
  App app;
  auto& log = App::State<engine::LogBook>();
  log.quiet = !std::getenv("LOUD");
  const auto until = [&](const std::function<bool()>& done, double seconds) {
    for (const double end = Now().real + seconds; Now().real < end && !done();) app.StepFrame();
    return done();
  };
  const auto wait = [&](double seconds) { until([] { return false; }, seconds); };
  const auto tap = [&](const char* handler) {
    engine::Press(handler);
    wait(0.8);
  };
  // Answers whatever the battle asks, until `done`.
  const auto play = [&](const std::function<bool()>& done) {
    while (until([&] { return done() || app.Paused(); }, 300) && !done()) {
      wait(0.6);
      if (FindUI("UIMarquee")) {
        tap("OnClickGoBtn");
        wait(12);
        tap("OnClickClose");
      } else {
        tap(FindUI("UIWeaponDrawing") && !HudRun::Choosing() ? "OnClickGetWeapon" : "OnClickSelect");
      }
    }
    return done();
  };

  localserver::Install();
  SkipFirstBattle();
  StartGame();
  ASSERT_TRUE(until([] { return FindUI("UIMain") != nullptr; }, 30));
  wait(3);
  const int64_t gold = Global<Wallet>()->gold;
  HudRun::Allow(Const::TableDefine::PrivilegeType::TimeSpeed, 1);
  tap("OnClickBattle");
  ASSERT_TRUE(until([] { return UIBattle::Instance() && !Utils::IsLoading(); }, 20));

  ASSERT_TRUE(until(HudRun::Choosing, 60));
  const double stopped_at = Now().game;
  wait(1);
  tap("OnClickADRefesh");
  EXPECT_EQ(InBattle<RunCounters>().ADRefreshWeaponCount, 1);  // the same cards may come again
  EXPECT_EQ(Now().game, stopped_at);
  tap("OnClickSelect");

  for (const float speed : {1.0f, 2.0f}) {
    ASSERT_TRUE(play([] { return !BattlePopup::AnyOpen(); }));
    tap("OnClickFightSpeed");
    EXPECT_EQ(app.speed, speed);
  }
  ASSERT_TRUE(play([] { return TheBattle().FightTime() > 60 && !BattlePopup::AnyOpen(); }));
  tap("OnClickPausePage");
  EXPECT_TRUE(app.Paused());
  engine::Press("OnClickContinue");

  TheBattle().controlHero->KillSelf();  // no enemy of the first level gets at him
  wait(3);
  tap("OnClickOK");
  ASSERT_FALSE(TheBattle().GameOver);

  ASSERT_TRUE(play([] { return FindUI("UILevelVictory") != nullptr; }));
  EXPECT_GT(HudRun::Taken(), 4u);
  wait(3);
  tap("OnClickOK");
  ASSERT_TRUE(until([] { return FindUI("UIMain") != nullptr; }, 20));
  wait(5);
  EXPECT_GT(Global<Wallet>()->gold, gold);
  EXPECT_EQ(FindUI<UIMain>("UIMain")->top->goldNum->text, std::to_string(Global<Wallet>()->gold));
  EXPECT_EQ(app.speed, 1);
  EXPECT_EQ(log.errors, 0);
}

}  // namespace
