// The end of a fight: reviving, the result and its rewards.
#include "app/player_helpers.h"
#include "battle/modes/tower_run.h"
#include "battle/scene/pass_rule.h"
#include "battle/scene/revival.h"
#include "battle/ui/hud_run.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/weapons/base_weapon.h"
#include "data/challenges/tower_climb.h"
#include "data/main/main_screen.h"
#include "data/main/return_page.h"
#include "data/player/server_storage.h"
#include "framework/build_settings.h"
#include "framework/constants.h"
#include "platform/channel_logic.h"
#include "tables/level_tables.h"
#include "ui/screens/battle/result/level_result.h"
#include "util/scene_search.h"

namespace {

using Utils::UI::IsOpen;

TEST_F(Hud, TheDamageMeterAgreesWithTheRankingThatOpensIt) {
  run.Open();
  BaseWeapon& weapon = *TheBattle().heroes.at(0)->FirstWeapon();
  weapon.TotalDamage = 1000;
  weapon.TotalCD = 18.12f;
  run.Tap("OnClickPausePage");
  run.Tap("OnClickDmgRank");
  EXPECT_TRUE(run.Shows("UIBattle", "55.2"));
  EXPECT_TRUE(run.Shows("UIDamageMeters", "55.2"));
}

TEST_F(Hud, TheHeroesOfADefeatsAdviceLeadToTheirPageOnceThatIsOpen) {
  const auto lose = [&] {
    run.Open({.level = 1, .waves = false});
    TheBattle().PassFail();
    ASSERT_TRUE(run.Opens("UILevelFail"));
    run.Play(3);
  };
  lose();
  EXPECT_THROW(engine::Press("OnClickSelectBtn"), std::runtime_error);
  run.Leave();
  SetLevelNow(run, 3);
  lose();
  run.Tap("OnClickSelectBtn", 1);
  EXPECT_FALSE(Battle::Instance());
  EXPECT_EQ(Utils::Game::ReturnPage(), BattleReturnPage::Role);
  EXPECT_EQ(Global<MainScreen>().tempSelectRoleId, kFireBird);
}

TEST_F(Hud, ARevivePaysWithCoinsThenDiamondsAndEndsWithTheBattle) {
  run.Open({.level = 3, .waves = false});
  const auto die = [&] {
    run.Until([] { return !TheBattle().controlHero->God(); }, 10);
    TheBattle().controlHero->KillSelf();
    run.Play(3);
  };
  TheBattle().enemiesSpawn->fightTime = 83;  // long enough for a revive
  ASSERT_EQ(Owned(Const::CoinID), 2);
  die();
  EXPECT_TRUE(run.Shows("UIBattle", "1/2"));
  run.Tap("OnClickOK");
  EXPECT_EQ(Owned(Const::CoinID), 1);
  EXPECT_FALSE(TheBattle().GameOver);

  die();
  run.Change([](auto& call) { call.player.template Change<proto::user::LevelRevive>().set_revive_gem(1); });
  EXPECT_TRUE(TheBattle().GameOver);
  Global<LoginBatch>().Renew();
  run.Play(1);
  EXPECT_FALSE(TheBattle().GameOver) << "paid before, but the answer was lost";

  die();
  run.Tap("OnClickOK");
  EXPECT_TRUE(run.Shows("UIBattle", "×70") && TheBattle().GameOver) << "too few diamonds";
  TheBattle().PassFail();
  run.Play(0.1);
  EXPECT_FALSE(run.Shows("UIBattle", "×70"));
}

TEST_F(Hud, MidnightBringsAVideoToTheOpenReviveQuestion) {
  run.Open({.level = 3, .waves = false});
  TheBattle().enemiesSpawn->fightTime = 83;
  EXPECT_TRUE(Await(Global<Levels>().RpcLevelRevive(0)));  // the day's only video
  InBattle<Revival>().CurBattleResurrectionCount = 1;
  TheBattle().controlHero->KillSelf();
  run.Play(3);
  EXPECT_FALSE(run.Shows("UIBattle", "Free"));
  run.app.PassBy(86400);
  run.Play(5);
  EXPECT_TRUE(run.Shows("UIBattle", "Free"));
  run.Tap("OnClickAD", 1);
  EXPECT_FALSE(TheBattle().GameOver);
}

TEST_F(Hud, TheReviveQuestionStopsTheBattleAndIsNotAskedOnAClearedField) {
  run.Open({.level = 3});
  TheBattle().enemiesSpawn->fightTime = 83;
  TheBattle().controlHero->KillSelf();
  ASSERT_TRUE(run.Until([] { return HudRun::Shows("UIBattle", "1/2"); }, 5));
  const double asked = Now().game;
  run.Play(5);
  EXPECT_EQ(Now().game, asked);
  run.Tap("OnClickOK");
  EXPECT_GT(Now().game, asked);

  run.Open({.level = 3, .waves = false});
  TheBattle().enemiesSpawn->fightTime = 83;
  InBattle<PassRule>().passType = PassRule::PassType::Survival;
  InBattle<PassRule>().PassTypeParam = 80;
  TheBattle().controlHero->KillSelf();
  run.Play(3);
  EXPECT_TRUE(TheBattle().IsVictory);
}

TEST_F(Hud, TheStarsFollowTheWall) {
  for (const auto& [share, stars] : {std::pair{1.0, 3}, {0.5, 2}, {0.49, 1}}) {
    run.Open();
    TheBattle().wall->Hp = int64_t(std::ceil(double(TheBattle().wall->MaxHp()) * share));
    TheBattle().PassLevel();
    ASSERT_TRUE(run.Opens("UILevelVictory"));
    const auto images = Utils::UI::FindUI("UILevelVictory")->object().AllBelow<Image>(false);
    EXPECT_EQ(std::ranges::count(images, "star", [](Image* image) { return image->sprite.name; }), stars);
    run.Leave();
  }
}

TEST_F(Hud, AVideoDoublesTheRewardOnTheResultScreen) {
  constexpr int32_t kHelmet = 301101;
  run.Open();
  run.Edit<DRLevel>(TheBattle().Level->Id).JoinReward.Add(kHelmet, 5);  // each has a cell of its own
  const int64_t before = Owned(Const::GoldID);
  TheBattle().PassFail();
  ASSERT_TRUE(run.Opens("UILevelFail"));
  run.Play(3);
  const Object& ok = *Utils::FindChildByName(Utils::UI::FindUI("UILevelFail")->object(), "OK");
  const Vec2 place = ok.Position();
  run.Tap("OnClickDoubleReward", 2);
  EXPECT_EQ(ok.Position(), place) << "under the finger";
  const int32_t doubled = 2 * TheBattle().Level->JoinReward.Get(Const::GoldID);
  EXPECT_EQ(Owned(Const::GoldID), before + doubled);
  EXPECT_TRUE(run.Shows("UILevelFail", "×" + std::to_string(doubled)));
  EXPECT_FALSE(IsOpen("UIAward"));

  const auto touch = [&](float above_result) {
    const Vec2 at{0,
                  Utils::UI::FindUI<LevelResult>("UILevelFail")->Column->WorldRect().Max().y + above_result};
    Touch(at, engine::Touch::kBegan);
    Touch(at, engine::Touch::kEnded);
    run.Play(1);
    return !Battle::Instance();
  };
  EXPECT_FALSE(touch(30)) << "near the result";
  EXPECT_TRUE(touch(90)) << "beside it";
}

TEST_F(Hud, AResultMayOfferItsVideoLessOften) {
  run.Open();
  TheBattle().PassFail();
  ASSERT_TRUE(run.Opens("UILevelFail"));
  run.Play(3);
  auto& offer = *Utils::UI::FindUI<LevelResult>("UILevelFail")->doubleOffer;
  offer.byInterval = true;
  auto& today = *Global<ServerStorage>().StorageData;
  const struct {
    bool victory;
    int32_t offers, defeats, seconds;
    bool offered;
    int32_t offers_then, defeats_then;
  } cases[] = {{true, 5, 1, 0, true, 6, 1},
               {true, 6, 1, 0, false, 6, 1},
               {false, 0, 2, 420, false, 0, 3},
               {false, 0, 3, 419, false, 0, 3},
               {false, 0, 3, 420, true, 1, 0}};
  for (auto& c : cases) {
    today.levelDoubleRewardCount = c.offers;
    today.levelPassDoubleIntervalCount = c.defeats;
    TheBattle().enemiesSpawn->fightTime = float(c.seconds);
    offer.InitData(c.victory, {});
    EXPECT_EQ(offer.IsOffered(), c.offered) << &c - cases;
    EXPECT_EQ(today.levelDoubleRewardCount, c.offers_then) << &c - cases;
    EXPECT_EQ(today.levelPassDoubleIntervalCount, c.defeats_then) << &c - cases;
  }
}

TEST_F(Hud, TheCardThatSparesVideosIsRecommendedBesideTheirButtons) {
  const std::string words = "One card, and no more videos.";
  run.Grant({{Const::ExpID, 20'000}});  // to experienced players
  run.Open();
  TheBattle().enemiesSpawn->fightTime = 83;  // long enough for a revive
  TheBattle().controlHero->KillSelf();
  run.Play(3);
  EXPECT_TRUE(run.Shows("UIBattle", words)) << "a revive";
  run.Tap("OnClickClose");
  ASSERT_TRUE(run.Opens("UILevelFail"));
  run.Play(3);
  EXPECT_TRUE(run.Shows("UILevelFail", words)) << "the reward once more";
}

TEST_F(Hud, AVideoThatLoadsCoversTheResultButNotTheFight) {
  run.Open();
  App::State<BuildSettings>().platfrom = PlatformType::Google;
  Spawn(ChannelLogic::PlayVedio("AdType_Bomb"));
  run.Play(2);
  EXPECT_FALSE(run.Covered());
  TheBattle().PassFail();
  ASSERT_TRUE(run.Opens("UILevelFail"));
  run.Play(3);
  run.Tap("OnClickDoubleReward", 1);
  EXPECT_TRUE(run.Covered());
}

TEST_F(Hud, ADoubledRewardShowsEvenWhenTheAnswerIsLostForGood) {
  run.errors_expected = true;  // the game logs that it gives up
  run.Open();
  TheBattle().PassFail();
  ASSERT_TRUE(run.Opens("UILevelFail"));
  run.Play(3);
  run.link->lose_answers = INT32_MAX;
  run.Tap("OnClickDoubleReward", 150);
  EXPECT_FALSE(run.Shows("UILevelFail", "Doubled!"));
  run.link->lose_answers = 0;
  run.Play(12);
  EXPECT_TRUE(run.Shows("UILevelFail", "Doubled!"));
  EXPECT_TRUE(
      run.Shows("UILevelFail", "×" + std::to_string(2 * TheBattle().Level->JoinReward.Get(Const::GoldID))));
}

TEST_F(Hud, AResultTellsWhatCountsInItsFight) {
  run.Change([](localserver::CallContext& call) {
    auto& record = call.player.Change<proto::user::LevelInfo>();
    record.set_level_now(3);
    record.set_level_last(317);
    record.clear_blood_box_list();
    record.add_blood_box_list()->set_fail_sec(95);
  });
  const auto lose = [&](const char* screen) {
    TheBattle().PassFail();
    ASSERT_TRUE(run.Opens(screen));
    run.Play(2);
  };
  run.Open({.level = 1, .waves = false});
  lose("UILevelFail");
  EXPECT_TRUE(run.Shows("UILevelFail", "01:35")) << "the best time of this level";
  run.Leave();

  run.Open({.level = 2401, .waves = false});
  lose("UILevelFail");
  EXPECT_FALSE(run.Shows("UILevelFail", "Best time"));
  run.Leave();

  Global<TowerClimb>().newTowerInfo.Change([](auto& record) { record.set_totalstage(118); });
  run.StartUnasked(3001, {.waves = false, .screen = true});
  run.PickAll();
  for (int floor = 0; floor < 2; ++floor) {
    InBattle<TowerRun>().UpdateNextFloorData();
    run.PickAll();
  }
  lose("UILevelVictory");
  for (const char* told : {"Fight Over", "2", "120", "New record"})
    EXPECT_TRUE(run.Shows("UILevelVictory", told)) << told;
  run.Picture("climb_over_English");
}

}  // namespace
