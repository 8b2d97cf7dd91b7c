#include "app/data_folder.h"
#include "battle/drops/pickups.h"
#include "battle/modes/enemy_effects.h"
#include "battle/modes/tower_run.h"
#include "battle/scene/kills.h"
#include "battle/units/hero.h"
#include "challenges/challenge_run.h"
#include "data/challenges/daily_levels.h"
#include "data/challenges/ruins.h"
#include "data/challenges/tower_climb.h"
#include "data/challenges/trial_tower.h"
#include "data/core/ask.h"
#include "data/levels/level_preview.h"
#include "data/levels/level_rules.h"
#include "data/levels/levels.h"
#include "data/machines/war_machines.h"
#include "data/player/game_session.h"
#include "data/player/red_dots.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll.h"
#include "framework/enumerations/constants.h"
#include "localserver/schedule.h"
#include "tables/activity_tables.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/tower_tables.h"
#include "tables/trial_level_tables.h"
#include "ui/screens/battle/pause/pause_groups.h"
#include "ui/screens/challenges/challenge_gold.h"
#include "ui/screens/challenges/challenge_tower.h"
#include "ui/screens/challenges/daily_challenge_box.h"
#include "ui/screens/challenges/daily_challenge_info.h"
#include "util/text.h"
#include "util/time_help.h"

namespace {

using Const::DiamondID;
using Const::GoldID;
using testing::Contains;
using Utils::Table::Load;

constexpr int32_t kScroll = 233001, kOil = 209002, kExperience = 202001;

const DRLevel& Today(LevelType type) {
  return *Load<DRLevel>(Utils::Game::GetLevelSpecialTime(type)->LevelID);
}

IntList Effects() {
  IntList ids;
  for (const auto& effect : InBattle<EnemyEffects>().RandomEnemyEffects) ids.push_back(effect->Id);
  return ids;
}

struct Challenges : testing::Test {
  const DataFolder device;
  std::optional<ChallengeRun> game;
  ChallengeRun& run = game.emplace(device.path);
  Challenges() {
    run.Unlock();
    run.Grant({{Const::EnergyID, 50}, {DiamondID, 500}, {kExperience, 5000}});
    run.OpenHub();
  }
  void Enter(const char* card, const char* handler) {
    run.Enter([&] { run.TapOn(card, handler, 0); });
  }
  void RestartAndContinue() {
    game.emplace(device.path);
    run.Continue({.waves = false, .screen = true});
  }
  void BackToHub() {
    run.Leave();
    run.OpenHub();
  }
  void NextFloor() {
    InBattle<TowerRun>().UpdateNextFloorData();
    run.PickAll();
  }
};

TEST_F(Challenges, TheDailyChallengeOpensChestsAndSellsAttempts) {
  const DRLevel& level = Today(LevelType::DailyChallenge);
  Enter("challengeObj", "OnClickChallengeBtn");
  ASSERT_EQ(TheBattle().Level->Id, level.Id);
  Global<GameSession>().battleData->EnemyWave = level.PresentsTime[0];
  const int64_t wealth = Owned(GoldID) + RewardGroup::GetRewardData().Get(GoldID);
  run.Finish(false);
  BackToHub();
  EXPECT_EQ(Owned(GoldID), wealth) << "a defeat pays what the pause page says";
  int64_t diamonds = Owned(DiamondID);
  EXPECT_TRUE(CheckRedDot(RedDotType::ChallengeBox));
  run.TapOn("challengeObj", "OnClickBox", 1);
  EXPECT_EQ(Owned(DiamondID) - diamonds, level.ChallengeRewardBox1.Get(DiamondID));
  EXPECT_FALSE(CheckRedDot(RedDotType::ChallengeBox));
  run.ClosePopups();

  Enter("challengeObj", "OnClickChallengeBtn");
  run.Finish(true);
  BackToHub();
  diamonds = Owned(DiamondID);
  engine::Press(Utils::UI::FindUI("UIChallenge")->object().AllBelow<DailyChallengeBox>().back()->object());
  run.Play(0.5);
  run.Picture("doubling");
  run.Tap("OnClickAdReceiveBnt", 8);
  EXPECT_EQ(Owned(DiamondID) - diamonds, 2 * level.ChallengeRewardBox3.Get(DiamondID));
  run.ClosePopups();

  const auto& panel = *Utils::UI::FindUI("UIChallenge")->object().FindBelow<DailyChallengeInfo>();
  engine::Press(panel.dailyChallengeBoxs[1]->object());
  run.Play(0.5);
  run.Tap("OnClickReceiveBnt");
  run.ClosePopups();
  EXPECT_FALSE(panel.fightBtn->object().Get<Image>().grey) << "it sells attempts, though no chest is left";
  diamonds = Owned(DiamondID);
  run.TapOn("challengeObj", "OnClickChallengeBtn");
  run.Tap("OnClickOk");
  EXPECT_EQ(diamonds - Owned(DiamondID), Utils::Game::GetLevelCountPrice(LevelType::DailyChallenge));
  const int64_t gold = Owned(GoldID);
  run.TapOn("challengeObj", "OnClickSweep");
  EXPECT_EQ(Owned(GoldID) - gold, level.JoinReward.Get(GoldID));
  EXPECT_EQ(Global<DailyLevels>().TriesLeft(LevelType::DailyChallenge), 0);
}

TEST_F(Challenges, AMainLevelWonBetweenTwoTriesNeitherTakesNorDoublesAnything) {
  const auto today = [&](int32_t progress) {
    SetLevelNow(run, progress);
    Await(Global<DailyLevels>().RpcDayChallengeInfo());
    return std::to_string(Today(LevelType::DailyChallenge).Id);
  };
  const auto chest = [](const std::string& level, int32_t number) {
    return RefusalOf({"rpc_day_challenge_gain",
                      R"({"levelId":)" + level + R"(,"levelGain":)" + std::to_string(number) + "}"});
  };
  const std::string first = today(18);
  Enter("challengeObj", "OnClickChallengeBtn");
  run.Finish(true);
  BackToHub();
  EXPECT_EQ(chest(first, 1), "");
  const std::string next = today(20);
  ASSERT_NE(next, first);
  EXPECT_NE(chest(next, 1), "") << "it has been claimed";
  EXPECT_EQ(chest(next, 2), "");
  const auto can_sweep = [] { return Global<DailyLevels>().LevelTypeCanSweep(LevelType::DailyChallenge); };
  const std::string too_strong = today(22);
  EXPECT_FALSE(can_sweep());
  EXPECT_NE(RefusalOf({"rpc_level_sweep", R"({"id":)" + too_strong + "}"}), "");
  today(20);
  EXPECT_TRUE(can_sweep());
  EXPECT_EQ(RefusalOf({"rpc_level_sweep", R"({"id":)" + next + "}"}), "");
}

TEST_F(Challenges, DungeonsPayForAVictoryAndThenForASweep) {
  for (const auto& [card, type, item] :
       {std::tuple{"Heroes", LevelType::HeroDebris, kScroll}, {"Cogs", LevelType::Chip, kOil}}) {
    const int64_t before = Owned(item);
    Enter(card, "OnClickFight");
    run.Finish(true);
    BackToHub();
    run.TapOn(card, "OnClickSweep");
    EXPECT_EQ(Owned(item) - before, 2 * Today(type).ChallengeRewardBox1.Get(item)) << card;
    run.ClosePopups();
    run.TapOn(card, "OnClickFight", 2);
    EXPECT_FALSE(Battle::Instance()) << "no attempt is left";
  }
}

TEST_F(Challenges, TheHelpOfADungeonNamesItsRules) {
  for (const auto& [card, type] : {std::pair{"Heroes", LevelType::HeroDebris}, {"Cogs", LevelType::Chip}}) {
    run.TapOn(card, "OnClickHelp");
    run.Picture(std::string("help_") + card);
    const auto rule = Load<DRLeveBuff>(Today(type).Term.at(0));
    const std::string name = Utils::Text::GetLanguageText(rule->Name);
    EXPECT_THAT(run.Texts("UIChallenge"), Contains(testing::HasSubstr(name)));
    run.Tap("OnClickCloseTips");
  }
}

// The game was closed while the fight loaded. It was his last try, and he said that he would fight later.
TEST_F(Challenges, ATryThatNeverBecameAFightIsStillHis) {
  constexpr int32_t kMine = 2101, kTower = 3002;
  for (const auto& [card, handler, level] :
       {std::tuple{"challengeObj", "OnClickChallengeBtn", Today(LevelType::DailyChallenge).Id},
        {"Heroes", "OnClickFight", Today(LevelType::HeroDebris).Id},
        {"Mine", "OnClickFight", kMine},
        {"challengeTower", "OnClickEnter", kTower}}) {
    ASSERT_TRUE(Await(Global<Levels>().RpcLevelStart(level)));
    const std::string seed = Global<Levels>().LevelRevive->seed();
    run.Change([type = Load<DRLevel>(level)->Type](auto& call) {
      (*call.player.template Change<proto::user::DailyInfo>().mutable_type_infos())[type].set_times(99);
      if (LevelType(type) == LevelType::Tower)
        call.player.template Change<proto::user::TowerClimbInfo>().set_dailychallengesleftcount(0);
    });
    Await(Global<DailyLevels>().RpcDayChallengeInfo());
    run.OpenHub();
    Enter(card, handler);
    ASSERT_TRUE(Battle::Instance()) << card;
    EXPECT_EQ(TheBattle().Level->Id, level);
    EXPECT_EQ(Global<Levels>().LevelRevive->seed(), seed);
    run.Finish(false);
    BackToHub();
  }
}

TEST_F(Challenges, TheErrandListStartsItsLevels) {
  const int64_t scrolls = Owned(kScroll);
  run.TapOn("Errands", "OnClickActivities", 1);
  run.Enter(
      [] { engine::PressBelow(Utils::UI::FindUI("UIEverydayActivities")->object(), "OnClickStarBtn"); });
  run.Finish(true);
  EXPECT_EQ(Owned(kScroll) - scrolls, Today(LevelType::HeroDebris).ChallengeRewardBox1.Get(kScroll));
}

TEST_F(Challenges, TheMachineYardWantsAMachineAndPaysTwiceDuringTheActivity) {
  run.TapOn("Machines", "OnClickFight", 2);
  ASSERT_FALSE(Battle::Instance());
  constexpr int32_t kFirstMachine = 801;
  Spawn(Global<WarMachines>().ReqBattleMecha({kFirstMachine}));
  run.Play(1);
  constexpr int32_t kDoubleLoot = 1210, kDaysUntilTheDungeons = 3;
  const int64_t now = Utils::TimeHelp::CurTime();
  const int64_t begin = localserver::NextRunOf(*Load<DRActivityList>(kDoubleLoot), now)->begin;
  run.PassDays(int((begin - now) / Utils::TimeHelp::day) + kDaysUntilTheDungeons + 1);
  run.Login();
  run.OpenHub();
  run.Picture("doubled");
  const int64_t oil = Owned(kOil);
  Enter("Machines", "OnClickFight");
  run.Finish(true);
  EXPECT_EQ(Owned(kOil) - oil, 2 * Today(LevelType::Pet).ChallengeRewardBox1.Get(kOil));
}

TEST_F(Challenges, YesterdaysRunOpensNoChestOfToday) {
  Enter("challengeObj", "OnClickChallengeBtn");
  run.PassDays(1);
  run.Finish(true);
  EXPECT_FALSE(Global<DailyLevels>().LevelTypeChallengeProgress(LevelType::DailyChallenge));
}

TEST_F(Challenges, AVideoBuysAClimbWhileFloorsAreLeft) {
  const int32_t tries = Global<TowerClimb>().newTowerInfo->dailychallengesleftcount();
  run.TapOn("challengeTower", "OnClickBuy", 1);
  engine::PressBelow(Utils::UI::FindUI("UITowerInfo")->object(), "OnClickBuy");
  run.Play(8);
  EXPECT_EQ(Global<TowerClimb>().newTowerInfo->dailychallengesleftcount(), tries + 1);

  run.Change([](auto& call) {
    call.player.template Change<proto::user::TowerClimbInfo>().set_stageid(Utils::Game::GetTowerMaxCount());
  });
  run.OpenHub();
  EXPECT_FALSE(
      Utils::UI::FindUI("UIChallenge")->object().FindBelow<ChallengeTower>()->adButton->ActiveInTree());
  EXPECT_EQ(RefusalOf({"rpc_tower_climb_buy_times", R"({"paymentType":1})"}), "TimesMaxLimit");
}

TEST_F(Challenges, TheMinePlaysTheRememberedDifficultyAndGoesOnWithItsEscapes) {
  Object& list = *Utils::UI::FindUI("UIChallenge")->object().FindBelow<ChallengeGold>()->difficultyTempParent;
  run.TapOn("Mine", "OnClickDiffList");
  App::State<engine::BackKeys>().Press();
  EXPECT_TRUE(Utils::UI::IsOpen("UIChallenge") && !list.Active()) << "the back key closes the list first";
  auto& page = *list.FindAbove<engine::ScrollArea>();
  page.SetPlace({0, 0.8f});
  engine::PressBelow(*list.parent(), "OnClickDiffList");
  run.Play(1);
  EXPECT_LE(list.WorldRect().Max().y, page.object().WorldRect().Max().y + 1)
      << "its first line is out of reach";
  run.Picture("difficulties");
  engine::Press(*list.children()[1]);
  run.OpenHub();
  Enter("Mine", "OnClickFight");
  EXPECT_EQ(TheBattle().Level->Id, 2102);
  EXPECT_EQ(Effects(), Load<DRLevelSpecialTime>(2102)->EnemyBuffs);
  const size_t cards = run.Taken();
  for (int i = 0; i < 50; ++i) InBattle<Kills>().AddEscapeEnemy(i == 0);
  InBattle<Kills>().KillAmount = 41;
  run.Play(4);

  RestartAndContinue();
  run.Play(1);
  EXPECT_FALSE(run.Choosing());
  EXPECT_EQ(run.Taken(), cards);
  EXPECT_EQ(Effects(), Load<DRLevelSpecialTime>(2102)->EnemyBuffs);
  EXPECT_EQ(InBattle<Kills>().EscapeBossAmount, 1);
  EXPECT_EQ(TheBattle().GoldLevelStar, 3);
  const int64_t gold = Owned(GoldID);
  const int32_t haul = Utils::Game::GetGoldLevelRewardData(41, 0).Get(GoldID) + 30;
  InBattle<Pickups>().Gold = 30;
  BattleRun::Edit<DRLevelSpecialTime>(2102).EnemyNum = {150};  // a mine may have no bosses
  run.Finish(true);
  BackToHub();
  run.TapOn("Mine", "OnClickDiffList");
  run.TapOn("Mine", "OnClickSweep");
  EXPECT_FALSE(
      Utils::UI::FindUI("UIChallenge")->object().FindBelow<ChallengeGold>()->difficultyTempParent->Active())
      << "it would cover the cards above";
  EXPECT_EQ(Owned(GoldID) - gold, 2 * haul);
  EXPECT_FALSE(CheckRedDot(RedDotType::Gold));
}

TEST_F(Challenges, AFightForLaterNamesTheLevelForWhichItIsMeant) {
  const auto texts = [&](int32_t level) {
    Global<Levels>().LevelInfo.Change([&](auto& record) { record.set_level_now(level); });
    run.OpenHub();
    return run.Texts("UIChallenge");
  };
  DRLevelSpecialTime& mine = BattleRun::Edit<DRLevelSpecialTime>(2101);
  mine.Progress = Utils::Game::NormalLevelCount() + 1;
  const std::string warning = "Best after clearing level " + std::to_string(mine.Progress - 1);
  EXPECT_THAT(texts(mine.Progress - 1), Contains(warning));
  EXPECT_THAT(texts(mine.Progress), testing::Not(Contains(warning)));
  mine.NeedLv = 99;
  EXPECT_THAT(texts(mine.Progress), Contains("For player level 99 and up"));
}

TEST_F(Challenges, TheMineDoesNotOpenAtALockedDifficultyThatAnotherPlayerOfTheDeviceHasChosen) {
  run.TapOn("Mine", "OnClickDiffList");
  engine::Press(*Utils::UI::FindUI("UIChallenge")
                     ->object()
                     .FindBelow<ChallengeGold>()
                     ->difficultyTempParent->children()[1]);
  BattleRun::Edit<DRLevelSpecialTime>(2102).NeedLv = 99;
  run.OpenHub();
  Enter("Mine", "OnClickFight");
  EXPECT_EQ(TheBattle().Level->Id, 2101);
}

TEST_F(Challenges, TheMineStaysAtTheDifficultyThatWasWonSoThatItCanBeSwept) {
  Enter("Mine", "OnClickFight");
  InBattle<Kills>().KillAmount = 10;
  run.Finish(true);
  BackToHub();
  const int64_t gold = Owned(GoldID);
  run.TapOn("Mine", "OnClickSweep");
  EXPECT_GT(Owned(GoldID), gold);
}

TEST_F(Challenges, AClimbGoesOnAfterQuittingAndPaysItsFloors) {
  run.StartBy([&] { run.TapOn("challengeTower", "OnClickEnter", 0); }, {.waves = false, .screen = true});
  run.Play(1);
  run.Picture("tower_enemies");
  run.PickAll();
  const IntList drawn = Effects();
  ASSERT_EQ(drawn.size(), 4u);
  NextFloor();
  NextFloor();
  run.Picture("tower_hud");
  InBattle<TowerRun>().UpdateNextFloorData();  // its cards are not chosen yet
  run.Play(1);
  const IntList raised{drawn[0], drawn[1], drawn[2], drawn[3] + 1};
  EXPECT_EQ(Effects(), raised);
  const size_t cards = run.Taken();

  RestartAndContinue();
  run.PickAll();
  EXPECT_EQ(InBattle<TowerRun>().TowerFloorCount, 4);
  EXPECT_EQ(Effects(), raised);
  EXPECT_EQ(run.Taken(), cards + 2 * size_t(TheBattle().SelectSkillTimes));

  run.Tap("OnClickBuffNode", 40);  // looking at the effects neither counts nor restarts
  run.Tap("OnClickBuffYes", 6);
  EXPECT_FALSE(InBattle<EnemyEffects>().IsTriggerTowerFury);
  run.Play(11);
  EXPECT_TRUE(InBattle<EnemyEffects>().IsTriggerTowerFury);
  RestartAndContinue();
  run.Play(0.5);
  EXPECT_TRUE(InBattle<EnemyEffects>().IsTriggerTowerFury) << "closing the game does not calm them";

  const int64_t gold = Owned(GoldID);
  run.Finish(false);
  EXPECT_EQ(Owned(GoldID) - gold, Utils::Game::GetTowerRewardData(4).Get(GoldID));
  EXPECT_EQ(Global<TowerClimb>().newTowerInfo->totalstage(), 3);
  EXPECT_EQ(Global<TowerClimb>().newTowerInfo->dailychallengesleftcount(), 1);
}

TEST_F(Challenges, OneHeroFightsATrialStage) {
  run.TapOn("Trial", "OnClickTrial", 1);
  EXPECT_THAT(run.Texts("UIHeroTower"), Contains("King Grumblegut"));
  run.Tap("OnClickHero");
  const int32_t hero = *Global<TrialTower>().curTowerFightHeroID;
  const int64_t scrolls = Owned(kScroll);
  for (const int32_t stage : {1, 2}) {
    run.Enter([] { engine::PressBelow(Utils::UI::FindUI("UIHeroTower")->object(), "OnClickFight"); });
    run.Play(4);
    RestartAndContinue();
    EXPECT_EQ(Global<GameSession>().battleData->TrialTable->Id, stage);
    EXPECT_EQ(TheBattle().controlHero->roleTable->Id, hero);
    run.Finish(true);
    BackToHub();
    run.TapOn("Trial", "OnClickTrial", 1);
  }
  run.Picture("trial");
  run.Tap("OnClickClaim");
  const auto& first = *Load<DRTrialLevel>(1);
  EXPECT_EQ(Owned(kScroll) - scrolls, first.NormalTreasure.Get(kScroll) + first.FirstTreasure.Get(kScroll) +
                                          Load<DRTrialLevel>(2)->NormalTreasure.Get(kScroll));
  for (const char* place : {"outside the line-up", "back in it"}) {
    Global<TrialTower>().SelectTowerHeroInBattle(hero);
    Await(Global<TrialTower>().RpcTrialSaveTeam());
    EXPECT_EQ(Global<TrialTower>().GetTrialHeroCount(hero), 0) << place;
  }
  run.PassDays(7);
  EXPECT_EQ(Global<TrialTower>().HeroTowerStage(), 1);
}

TEST_F(Challenges, TheTrialIsSweptUpToTheFirstStageThatIsNeitherWonNorOutgrown) {
  constexpr int32_t kWon = 2, kOutgrown = 5;
  run.TapOn("Trial", "OnClickTrial", 1);
  const int32_t meant_for = Utils::Game::GetLevelSpecialTime(LevelType::Trial, kOutgrown)->Progress;
  const int32_t ahead = Const::GetTableConst(Const::TableDefine::ConstType::TrialSweepLevelOffset);
  for (const auto& [main_level, swept] :
       std::map<int32_t, int32_t>{{1, kWon}, {meant_for + ahead, kOutgrown}}) {
    SetLevelNow(run, main_level);
    run.Change([&](auto& call) {
      auto& trial = call.player.template Change<proto::user::TrialInfo>();
      trial.set_stage(1);
      trial.mutable_first_rewards()->clear();
      for (int32_t stage = 1; stage <= kWon; ++stage) (*trial.mutable_first_rewards())[stage] = 1;
    });
    Await(Global<TrialTower>().RpcTrialInfo());
    run.Tap("OnClickSweep");
    EXPECT_EQ(Global<TrialTower>().HeroTowerStage(), swept + 1);
    EXPECT_EQ(Global<TrialTower>().TrialFirstRewardState(swept), TrialTower::RewardState::Received);
    run.ClosePopups();
  }
}

TEST_F(Challenges, WhoFightsTheTrialIsInViewWhenItOpens) {
  IntMap all;
  for (const DRRole& hero : Utils::Table::LoadAll<DRRole>()) all.Add(hero.Id, 1);
  run.Grant(all);
  run.ClosePopups();
  const int32_t last = Utils::Table::LoadAll<DRRole>().back().Id;
  Global<TrialTower>().SelectTowerHeroInBattle(last);
  EXPECT_TRUE(Await(Global<TrialTower>().RpcTrialSaveTeam()));
  *Global<TrialTower>().curTowerFightHeroID = last;
  run.TapOn("Trial", "OnClickTrial", 1);
  const Object& tower = Utils::UI::FindUI("UIHeroTower")->object();
  const auto& heroes = *tower.Child("Middle/Window/Bench/heroes")->Find<OSAGridAdapter>();
  EXPECT_TRUE(heroes.CellOf(heroes.Count() - 1));
}

TEST_F(Challenges, TheTrialOpensAtTheFirstRewardThatWaits) {
  run.Change([](auto& call) {
    auto& trial = call.player.template Change<proto::user::TrialInfo>();
    trial.set_stage(12);
    for (const int32_t stage : {4, 5, 11}) (*trial.mutable_first_rewards())[stage] = 0;
  });
  run.TapOn("Trial", "OnClickTrial", 1);
  const auto texts = run.Texts("UIHeroTower");
  EXPECT_THAT(texts, Contains("Floor 4"));
  EXPECT_THAT(texts, testing::Not(Contains("Floor 3")));
}

TEST_F(Challenges, TheTrialsLadderFollowsAPlayerWhoSweeps) {
  run.TapOn("Trial", "OnClickTrial", 1);
  run.Change([](auto& call) { call.player.template Change<proto::user::TrialInfo>().set_stage(12); });
  Await(Global<TrialTower>().RpcTrialInfo());
  run.Play(1);
  EXPECT_THAT(run.Texts("UIHeroTower"), Contains("Floor 12"));
}

TEST_F(Challenges, ANewDayRenewsTheOpenPage) {
  run.Change([](localserver::CallContext& call) {
    auto& tower = call.player.Change<proto::user::TowerClimbInfo>();
    tower.set_dailychallengesleftcount(0);
    tower.set_stageid(5);
    tower.set_totalstage(9);
    auto& types = *call.player.Change<proto::user::DailyInfo>().mutable_type_infos();
    types[int32_t(LevelType::Gold)].set_times(2);
    types[int32_t(LevelType::DailyChallenge)].mutable_challenge_data()->set_level_turn(INT32_MAX);
  });
  Spawn(Global<DailyLevels>().RpcDayChallengeInfo());
  run.OpenHub();
  auto& hub = Utils::UI::FindUI("UIChallenge")->object();
  engine::Press(hub.AllBelow<DailyChallengeBox>().back()->object());
  EXPECT_TRUE(hub.FindBelow<DailyChallengeDouble>()->object().Active());
  EXPECT_FALSE(CheckRedDot(RedDotType::Tower) || CheckRedDot(RedDotType::Gold));
  const int32_t yesterday = Today(LevelType::DailyChallenge).Id;
  run.PassDays(1);
  EXPECT_TRUE(CheckRedDot(RedDotType::Tower) && CheckRedDot(RedDotType::Gold));
  EXPECT_EQ(Global<TowerClimb>().newTowerInfo->stageid(), 0);
  EXPECT_NE(Today(LevelType::DailyChallenge).Id, yesterday);
  EXPECT_FALSE(hub.FindBelow<DailyChallengeDouble>()->object().Active()) << "yesterday's chest";
  const auto texts = run.Texts("UIChallenge");
  EXPECT_THAT(texts, Contains("Floors climbed: 9"));
  EXPECT_THAT(texts, Contains(Utils::Text::GetLanguageText(Today(LevelType::DailyChallenge).Name)));
}

TEST_F(Challenges, TheRuinsCardAsksOnceAMinuteAfterTheSeasonAndLeadsToTheMap) {
  int answers = 0;
  const auto end_season = [] {
    Global<Ruins>().ruinsInfo.Change([](auto& ruins) { ruins.mutable_staticinfo()->set_endtime(1); });
  };
  Global<Ruins>().ruinsInfo.Changed.Add(
      run.ears, [&](const auto& ruins) { answers += ruins.staticinfo().endtime() > 1; });
  for (int second = 0; second < 70; ++second) {
    end_season();
    run.Frame();
    EXPECT_FALSE(run.Covered());
    run.Play(1);
  }
  EXPECT_EQ(answers, 2);
  run.TapOn("Ruins", "OnEnter", 2);
  EXPECT_TRUE(Utils::UI::FindUI("UIRuinsMap"));
}

TEST_F(Challenges, TheServerRefusesWhatHasNotBeenEarned) {
  const auto refused = [&](const char* id, std::string payload) {
    bool failed = false;
    const auto ask = [](Call call, bool* failed) -> Task<> {
      try {
        co_await AskTextOrThrow(call);
      } catch (const std::exception&) {
        *failed = true;
      }
    };
    Spawn(ask({id, payload}, &failed));
    run.Play(0.5);
    return failed;
  };
  SetLevelNow(run, 20);  // the last stage of the Heroes' Hall opens later
  const std::pair<const char*, const char*> kRequests[] = {
      {"rpc_day_challenge_gain", R"({"levelId":2001,"levelGain":1})"},
      {"rpc_day_challenge_gain", R"({"levelId":2001,"levelGain":40})"},
      {"rpc_level_sweep", R"({"id":2501})"},
      {"rpc_level_start", "2004"},  // another day's challenge
      {"rpc_level_start", "2505"},  // beyond the player's progress
      {"rpc_level_start", "2106"},  // beyond his level
      {"rpc_level_start", "3020"},
      {"rpc_level_start", "7001"},
      {"rpc_tower_climb_buy_times", R"({"paymentType":2})"},
      {"rpc_trial_start", "501001"},  // not in the line-up
      {"rpc_trial_save_team", "501001,509999"},
      {"rpc_trial_first_complete_reward", "1"},
  };
  for (const auto& [id, payload] : kRequests) EXPECT_TRUE(refused(id, payload)) << id << " " << payload;
  for (const auto& [id, payload] :
       {std::pair{"rpc_day_challenge_gems", ""}, {"rpc_tower_climb_buy_times", R"({"paymentType":1})"}})
    for (const bool over_limit : {false, false, true}) EXPECT_EQ(refused(id, payload), over_limit) << id;
}

}  // namespace
