// The pause page, and what opens it.
#include "battle/ui/hud_run.h"
#include "battle/units/hero.h"
#include "battle/waves/enemies_spawn.h"
#include "data/core/server_connection.h"
#include "data/main/main_screen.h"
#include "engine/host/device.h"
#include "engine/host/input.h"

namespace {

using Utils::UI::FightUIState;

TEST_F(Hud, GivingUpLosesOnceAndAnEndedBattleHasNoPausePage) {
  run.Open({.level = 3, .waves = false});
  run.Tap("OnClickPausePage");
  run.Tap("OnClickReturnHome");
  run.Tap("OnClickOk", 0.1);
  run.Tap("OnClickPausePage", 0.1);
  EXPECT_FALSE(Paused());
  ASSERT_TRUE(run.Opens("UILevelFail"));
  EXPECT_TRUE(Global<MainScreen>().is3LevelFailed);
  run.Play(4);
  run.Tap("OnClickBackGround", 1);
  EXPECT_TRUE(Battle::Instance()) << "the reward can still be doubled";
  run.Tap("OnClickOK", 1);
  EXPECT_FALSE(Battle::Instance());
}

TEST_F(Hud, TheFightWaitsForAPlayerWhoIsCalledAway) {
  run.Open({.level = 3, .waves = false});
  const auto take_the_call = [&] {
    App::State<engine::Device>().EnterBackground();
    App::State<engine::Device>().LeaveBackground();
    run.Play(1);
  };
  Touch({}, engine::Touch::kBegan);
  take_the_call();
  EXPECT_TRUE(Paused());
  EXPECT_TRUE(App::State<engine::Input>().touches.empty());
  run.Tap("OnClickContinue");
  run.LevelUp();
  take_the_call();
  run.Tap("OnClickSelect", 0.05);  // the cards leave, and the fight runs on
  EXPECT_FALSE(Paused());
  take_the_call();
  EXPECT_TRUE(Paused());
  run.Tap("OnClickContinue");
  EXPECT_FALSE(Paused()) << "once is enough";

  TheBattle().enemiesSpawn->fightTime = 83;  // long enough for a revive
  TheBattle().controlHero->KillSelf();
  take_the_call();
  run.Play(2);
  run.Tap("OnClickOK");
  EXPECT_FALSE(Paused()) << "the question has held the fight";
}

TEST_F(Hud, ALostConnectionPausesOnceTheCardIsTaken) {
  run.Open();
  run.LevelUp();
  Global<ServerConnection>().disconnected = true;
  run.Play(0.2);
  EXPECT_EQ(Utils::UI::fightUIState(), FightUIState::SelectWeapon);
  run.Tap("OnClickSelect");
  EXPECT_EQ(Utils::UI::fightUIState(), FightUIState::PauseMenu);
}

}  // namespace
