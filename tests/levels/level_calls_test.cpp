// The calls around a run, through the features that send them and against the embedded server.
#include "data/challenges/daily_levels.h"
#include "data/challenges/trial_tower.h"
#include "data/core/ask.h"
#include "data/heroes/heroes.h"
#include "data/idle/patrol_income.h"
#include "data/levels/level_entry.h"
#include "data/levels/level_rules.h"
#include "data/levels/levels.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "data/player/rewards.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "localserver/tasks.h"
#include "protocol/flat_json.h"
#include "tables/level_tables.h"
#include "tables/trial_level_tables.h"
#include "task.pb.h"
#include "ui/player_screens.h"
#include "user.pb.h"

namespace {

using Const::DiamondID;
using Const::EnergyID;
using Const::GoldID;
using proto::user::ArgLevelSettle;

// pushed gathers the rewards that the calls announce. Take() hands over what has come since the
// last Take and empties it, so its place between the calls matters.
struct LevelCalls : PlayerScreens {
  Levels& levels = Global<Levels>();
  HeldRewards pushed = Global<Rewards>().Hold();

  static ArgLevelSettle Result(int32_t level, bool victory, int32_t wave = 0) {
    ArgLevelSettle result;
    result.set_level_now(level);
    result.set_victory(victory);
    result.set_level_turn(wave);
    return result;
  }
  // The start has to come first because the server accepts only the seed of the latest start. A
  // refused start is reported but does not stop the helper, which then settles all the same.
  IntMap Play(const ArgLevelSettle& result) {
    EXPECT_TRUE(Await(levels.RpcLevelStart(result.level_now())));
    return Await(levels.RpcLevelSettle(result)).value();
  }
  // Levels count from 1 and the list from 0, so level 1 reads entry 0. The state holds one byte
  // for each chest that the player has reached, so its size tells how many there are.
  std::string Chests(int32_t level) { return levels.LevelInfo->blood_box_list(level - 1).state(); }
  // The name of the server's error, or "" when it accepts the call.
  std::string Refusal(const std::string& id, Payload payload) { return RefusalOf({id, std::move(payload)}); }
};

TEST_F(LevelCalls, AVictoryCostsEnergyPaysByTheTablesAndOpensTheNextLevel) {
  const int64_t energy = Owned(EnergyID), gold = Owned(GoldID);
  ArgLevelSettle result = Result(1, true);
  (*result.mutable_drop_item())[GoldID] = 35;
  const IntMap reward = Play(result);

  EXPECT_EQ(reward.Get(GoldID), 35 + 300);  // picked up, and what the preview promises
  EXPECT_EQ(reward.Get(213004), 2);         // for the last wave
  EXPECT_EQ(Owned(GoldID), gold + 335);
  EXPECT_EQ(Owned(EnergyID), energy - 5);
  EXPECT_EQ(levels.LevelInfo->level_now(), 2);
  // Three zero bytes, for three chests that are reached and not yet opened. A literal of zeros
  // would end at its first byte, hence the constructor with a count.
  EXPECT_EQ(Chests(1), std::string(3, 0));
  EXPECT_EQ(levels.GetLevelEffect(1)->times(), 1);
  EXPECT_TRUE(pushed.Take().empty());  // the victory screen shows the rewards itself
}

TEST_F(LevelCalls, ADefeatKeepsTheBestWaveAndNeverOpensTheLastChest) {
  // One player fights the rows in turn, so each builds on those before. Wave 102 comes after 104:
  // it pays its own 15 gold, while the best wave stays 104. Wave 106 raises the best and still
  // leaves the third chest closed, which takes a victory.
  const struct {
    int32_t wave, best;
    size_t chests;
    int32_t gold;  // grows with the waves; a victory pays 300
  } defeats[] = {{101, 101, 0, 15}, {104, 104, 2, 82}, {102, 104, 2, 15}, {106, 106, 2, 149}};
  for (const auto& defeat : defeats) {
    EXPECT_EQ(Play(Result(1, false, defeat.wave)).Get(GoldID), defeat.gold) << defeat.wave;
    EXPECT_EQ(levels.LevelInfo->level_turn(), defeat.best);
    EXPECT_EQ(Chests(1).size(), defeat.chests);
    EXPECT_EQ(levels.LevelInfo->level_now(), 1);
  }
}

TEST_F(LevelCalls, OnlyVictoriesRecordHowMuchOfTheWallWasLeft) {
  // In order: 97 left in a defeat counts for nothing, the victory with 91 sets the record, 100 in
  // another defeat is ignored, 40 is worse and 95 is better.
  const struct {
    bool victory;
    int32_t left, best;
  } runs[] = {{false, 97, 0}, {true, 91, 91}, {false, 100, 91}, {true, 40, 91}, {true, 95, 95}};
  for (const auto& run : runs) {
    ArgLevelSettle result = Result(1, run.victory);
    result.set_blood(run.left);
    Play(result);
    EXPECT_EQ(levels.LevelInfo->blood_box_list(0).blood(), run.best);
  }
}

TEST_F(LevelCalls, ASeedIsPaidOnceAndDoubledOnce) {
  const int64_t before = Owned(GoldID);
  const IntMap reward = Play(Result(1, true));
  // No start comes between, so the same battle is settled again, as when an answer was lost and
  // the client repeats its request. The rewards are named again, but the wallet and the count of
  // victories must stay as they were.
  EXPECT_EQ(Await(levels.RpcLevelSettle(Result(1, true))), reward);
  EXPECT_EQ(Owned(GoldID), before + reward.Get(GoldID));
  EXPECT_EQ(levels.GetLevelEffect(1)->times(), 1);

  // The video pays the rewards of the last settlement a second time. The next request is refused,
  // so the sum stays at twice the reward and never becomes three times.
  EXPECT_TRUE(Await(levels.RpcLevelSettleADReward()));
  EXPECT_FALSE(Await(levels.RpcLevelSettleADReward()));
  EXPECT_EQ(Owned(GoldID), before + 2 * reward.Get(GoldID));
  EXPECT_EQ(levels.LevelInfo->ad_times(), 1);
}

TEST_F(LevelCalls, RefusalsChangeNothing) {
  ASSERT_TRUE(Await(levels.RpcLevelStart(1)));
  const std::string abandoned = levels.LevelRevive->seed();
  ASSERT_TRUE(Await(levels.RpcLevelStart(1)));
  // Raw JSON with the valid seed, so that a refusal can come only from the members under test and
  // not from the seed.
  const auto settlement = [&](const std::string& members) {
    return R"({"victory":true,"seed":")" + levels.LevelRevive->seed() + "\"," + members + "}";
  };
  const std::array<std::string, 3> cases[] = {
      {"rpc_level_start", "2", "ChapterLock"},
      {"rpc_level_start", "99", "BadInput"},
      {"rpc_level_start", "2103", "LevelNotEnough"},
      {"rpc_level_settle", R"({"levelNow":1,"seed":"7"})", "LevelSeedError"},
      {"rpc_level_settle", R"({"levelNow":1,"seed":")" + abandoned + "\"}", "LevelSeedError"},
      {"rpc_level_settle", settlement(R"("levelNow":2)"), "BadInput"},
      {"rpc_level_settle", settlement(R"("levelNow":1,"dropItem":{"299998":1})"), "BadInput"},
      {"rpc_level_settle", settlement(R"("levelNow":1,"dropItem":{"204001":-1})"), "BadInput"},
      {"rpc_level_settle", settlement(R"("levelNow":1,"dropEquip":[301101])"), "BadInput"},
      {"rpc_level_settle", settlement(R"("levelNow":1,"dropItem":{"203001":5})"), "BadInput"},
      {"rpc_level_settle", settlement(R"("levelNow":1,"levelKill":-5)"), "BadInput"},
      {"rpc_level_ad_award", R"({"seed":")" + levels.LevelRevive->seed() + "\"}", "PreNotFinish"},
      {"rpc_level_revive", "2", "GemNotEnough"},
      {"rpc_level_revive", "3", "BadInput"},
      {"rpc_level_diamond_turntable", "151", "BadInput"},
      {"rpc_level_Box", R"({"level":1})", "PreNotFinish"},
      {"rpc_level_Box", R"({"level":1,"boxIdx":-1})", "BadInput"},
      {"rpc_level_Box", R"({"level":-1})", "NoRewardFind"},
      {"rpc_level_effect_reward", R"({"times":3,"levelId":1})", "PreNotFinish"},
      {"rpc_main_level_sweep", "", "PreNotFinish"},
      {"rpc_level_sweep", R"({"id":2101})", "PreNotFinish"},
      {"rpc_patrol_gain", "3", "BadInput"},
  };
  const auto state = [] { return std::array{Owned(GoldID), Owned(DiamondID), Owned(EnergyID)}; };
  // Taken after both starts, which cost energy, so that from here on the three balances may not
  // move at all.
  const auto before = state();
  for (const auto& [id, payload, error] : cases) EXPECT_EQ(Refusal(id, payload), error) << id << payload;
  EXPECT_EQ(state(), before);
  // The same seed still settles, which shows that none of the refused settlements used it up.
  EXPECT_EQ(Refusal("rpc_level_settle", settlement(R"("levelNow":1)")), "");
}

TEST_F(LevelCalls, AForgedVictoryBringsNoMoreThanItsLevelHolds) {
  ArgLevelSettle result = Result(1, true);
  (*result.mutable_drop_item())[GoldID] = INT32_MAX;
  constexpr int32_t kSupplyCrate = 291900;  // opening millions would stop a server
  (*result.mutable_drop_item())[kSupplyCrate] = INT32_MAX;
  for (const char* enemy : {"1001", "1002", "2001"})
    (*result.mutable_battle_detail()->mutable_monster())[enemy] = INT32_MAX;
  const IntMap reward = Play(result);
  EXPECT_LT(reward.Get(GoldID), 100'000);
  EXPECT_EQ(reward.Get(kSupplyCrate), 0) << "it is broken in the battle";
  // Kills also count for tasks, so the claim has to be cut down there too. Three entries of
  // 2,147,483,647 would add up to more than 6,400 million, which no 32-bit sum holds.
  run.Change([](auto& call) {
    EXPECT_LT(localserver::TaskTotal(call, proto::task::DefeatMonsterCount), 3'000);
    EXPECT_LT(localserver::TaskTotal(call, proto::task::DefeatBossCount), 100);
  });
}

// A start was paid for, and the game closed before the fight could begin.
TEST_F(LevelCalls, AFightThatNeverBeganIsBegunWithTheRulesOfItsMode) {
  OpenAllFunctions(run);
  run.Change(
      [](auto& call) { call.player.template Change<localserver::Wallet>().amounts.Set("level", kAllOpen); });
  const BattleData& data = *Global<GameSession>().battleData;
  const auto today = Utils::Game::GetLevelSpecialTime(LevelType::DailyChallenge);
  constexpr int32_t kHardMine = 2103, kTower = 3001;
  // The daily challenge has to go first: it sets terms, and only then can the check of the two
  // later levels show that they were cleared.
  for (const int32_t level : {today->LevelID, kHardMine, kTower}) {
    ASSERT_TRUE(Await(levels.RpcLevelStart(level)));
    ASSERT_EQ(levels.UnusedRun(), level);
    // A start brings a new seed, so an unchanged one means that no second start was sent and no
    // second price paid.
    const std::string seed = levels.LevelRevive->seed();
    ASSERT_TRUE(Await(Utils::Game::RequestEnterUnusedFight()));
    EXPECT_EQ(levels.LevelRevive->seed(), seed) << level << " was paid for again";
    EXPECT_EQ(data.CurLevelTable->Id, level);
    EXPECT_EQ(data.Term, level == today->LevelID ? today->Term : IntList());
    if (level == kHardMine) EXPECT_EQ(data.GoldModeSpecialTable->LevelID, kHardMine);
  }
}

TEST_F(LevelCalls, AVictoryTrainsThoseWhoFought) {
  constexpr int32_t kTeam = 501001, kAlone = 501004, kTower = 3001, kPoints = 5;
  const auto proficiency = [](int32_t hero) { return Global<Heroes>().GetRole(hero)->proficiency(); };
  OpenAllFunctions(run);
  run.Grant({{kAlone, 1}});
  TrialTower& trial = Global<TrialTower>();
  trial.SelectTowerHeroInBattle(kAlone);
  ASSERT_TRUE(Await(trial.RpcTrialSaveTeam()));
  *trial.curTowerFightHeroID = kAlone;
  ASSERT_TRUE(Await(trial.RpcTrialStart()));
  Await(levels.SendSettlement(Result(levels.LevelRevive->level_now(), true)));
  EXPECT_EQ(proficiency(kAlone), kPoints);
  EXPECT_EQ(proficiency(kTeam), 0);

  ArgLevelSettle climb = Result(kTower, false);  // ends with a defeat
  climb.set_stageid(3);
  ASSERT_TRUE(Await(levels.RpcLevelStart(kTower)));
  Await(levels.SendSettlement(climb));
  // The tower is fought by the team, so only 501001 gains now, even from a defeat. 501004 keeps
  // the 5 points of his trial: being chosen for that does not put him into battles of other modes.
  EXPECT_EQ(proficiency(kAlone), kPoints);
  EXPECT_EQ(proficiency(kTeam), kPoints);
}

TEST_F(LevelCalls, ATrialThatNeverBeganIsFoughtByTheHeroWhoseBattleItCost) {
  constexpr int32_t kHero = 501001;
  OpenAllFunctions(run);
  TrialTower& trial = Global<TrialTower>();
  trial.SelectTowerHeroInBattle(kHero);
  ASSERT_TRUE(Await(trial.RpcTrialSaveTeam()));
  *trial.curTowerFightHeroID = kHero;
  ASSERT_TRUE(Await(trial.RpcTrialStart()));
  *trial.curTowerFightHeroID = 0;  // as after a restart
  // Read after the start has used up one battle of the hero, so an equal count at the end means
  // that entering took no second one.
  const int32_t left = trial.GetTrialHeroCount(kHero);
  ASSERT_TRUE(Await(Utils::Game::RequestEnterUnusedFight()));
  EXPECT_EQ(*trial.curTowerFightHeroID, kHero);
  EXPECT_EQ(trial.GetTrialHeroCount(kHero), left);
}

// The answer comes after midnight, with which the ladder starts over.
TEST_F(LevelCalls, ATrialIsFoughtOnTheStageThatTheServerHasBegun) {
  constexpr int32_t kHero = 501001;
  TrialTower& trial = Global<TrialTower>();
  trial.SelectTowerHeroInBattle(kHero);
  ASSERT_TRUE(Await(trial.RpcTrialSaveTeam()));
  *trial.curTowerFightHeroID = kHero;
  // Only the client's copy is moved to stage 7; the server still begins at stage 1. The battle
  // must follow the server, or it would be fought on one stage and settled on another.
  trial.TrialInfo.Change([](auto& info) { info.set_stage(7); });
  ASSERT_TRUE(Await(Utils::Game::RequestEnterHeroTower()));
  EXPECT_EQ(Global<GameSession>().battleData->TrialTable->Id, 1);
}

TEST_F(LevelCalls, ASweptTrialStageLeavesNoFightToBegin) {
  constexpr int32_t kHero = 501001;
  run.Change([](auto& call) {
    (*call.player.template Change<proto::user::TrialInfo>().mutable_first_rewards())[1] = 1;
  });
  TrialTower& trial = Global<TrialTower>();
  trial.SelectTowerHeroInBattle(kHero);
  ASSERT_TRUE(Await(trial.RpcTrialSaveTeam()));
  *trial.curTowerFightHeroID = kHero;
  ASSERT_TRUE(Await(trial.RpcTrialStart()));
  ASSERT_GT(levels.UnusedRun(), 0);
  ASSERT_TRUE(Await(trial.RpcTrialSweep()));
  EXPECT_EQ(levels.UnusedRun(), 0);
  // The zero before this comes from the client's own copy; after a new login the answer rests on
  // what the server has kept.
  run.Login();
  EXPECT_EQ(levels.UnusedRun(), 0);
}

TEST_F(LevelCalls, RevivesGetDearerAndRunOut) {
  run.Grant({{DiamondID, 1000}});
  const int64_t diamonds = Owned(DiamondID);
  ASSERT_TRUE(Await(levels.RpcLevelStart(1)));
  // 0 asks for a revive for a video and 2 for one with diamonds. The price follows the number of
  // revives in the battle, 30, 50, 70, and the video takes the first place, so the two paid ones
  // cost 50 and 70. A fourth is refused without charge.
  EXPECT_TRUE(Await(levels.RpcLevelRevive(0)));
  EXPECT_FALSE(Await(levels.RpcLevelRevive(0)));  // one video a day
  EXPECT_TRUE(Await(levels.RpcLevelRevive(2)));
  EXPECT_TRUE(Await(levels.RpcLevelRevive(2)));
  EXPECT_FALSE(Await(levels.RpcLevelRevive(2)));
  EXPECT_EQ(Owned(DiamondID), diamonds - 50 - 70);

  ASSERT_TRUE(Await(levels.RpcLevelStart(1)));
  // A new start resets the count, so diamonds pay the first price of 30 again. The video stays
  // used up because it is counted by day and not by battle.
  EXPECT_FALSE(Await(levels.RpcLevelRevive(0)));
  EXPECT_TRUE(Await(levels.RpcLevelRevive(2)));
  EXPECT_EQ(Owned(DiamondID), diamonds - 50 - 70 - 30);
}

TEST_F(LevelCalls, PassedLevelsPayChestsMilestonesAndSweeps) {
  run.Grant({{EnergyID, 100}});
  for (int pass = 0; pass < 3; ++pass) Play(Result(1, true));
  ASSERT_TRUE(Await(levels.RpcLevelBox(false, 1, 0)));
  EXPECT_EQ(pushed.Take(), Utils::Table::Load<DRLevel>(1)->ChallengeRewardBox1);
  EXPECT_EQ(levels.RealBoxIndex(), 1);
  EXPECT_FALSE(Await(levels.RpcLevelBox(false, 1, 0)));
  ASSERT_TRUE(Await(levels.RpcLevelBox(false, kAllLevels, 0)));
  EXPECT_EQ(pushed.Take().Get(DiamondID), 35);
  EXPECT_EQ(levels.RealBoxIndex(), 3);

  ASSERT_TRUE(Await(levels.RpcLevelEffectReward(1, 3)));
  EXPECT_EQ(pushed.Take(), (IntMap{{DiamondID, 20}, {GoldID, 300}}));
  EXPECT_FALSE(Await(levels.RpcLevelEffectReward(1, 3)));

  // Ten is only there so that the loop ends if the server never refuses. pushed was emptied above,
  // so the 1,200 gold are those of the three sweeps.
  int sweeps = 0;
  while (sweeps < 10 && Await(levels.RpcSweetReward())) ++sweeps;
  EXPECT_EQ(sweeps, 3);
  EXPECT_EQ(pushed.Take().Get(GoldID), 3 * 400);
}

TEST_F(LevelCalls, ThePatrolPaysForTheTimeThatHasPassedUpToItsLimit) {
  const auto collect = [&] {
    const int64_t before = Owned(GoldID);
    Await(levels.RpcPatrolGain(Levels::PatrolGain::Collect));
    return Owned(GoldID) - before;
  };
  EXPECT_EQ(collect(), 120);  // a new player's first hour
  EXPECT_EQ(collect(), 0);
  // Seven days are 168 hours, of which the patrol pays 12: 12 * 120 = 1,440. The record is changed
  // on the server alone, so RpcLevelInfo has to fetch it before the client's copy can show the
  // sum.
  run.Change([](auto& call) {
    call.player.template Change<proto::user::LevelInfo>().set_patrol_last(call.now - 7 * 86'400);
  });
  ASSERT_TRUE(Await(levels.RpcLevelInfo()));
  EXPECT_EQ(levels.LevelInfo->patrol_reward().at(GoldID), 12 * 120);
  int32_t income = 0;
  // Trains the heroes and works out their income for the full 12 hours. It has to exceed 1,440, or
  // the collection below could not tell the new rate from the old one.
  run.Change([&](auto& call) {
    auto& heroes = call.player.template Change<proto::inventory::RoleList>();
    for (auto& [key, hero] : *heroes.mutable_list()) hero.set_level(20);
    income = PatrolIncome(heroes, 0, 12);
  });
  EXPECT_GT(income, 12 * 120);
  EXPECT_EQ(collect(), income) << "trained heroes earn more for the whole patrol";

  EXPECT_TRUE(Await(levels.RpcPatrolGain(Levels::PatrolGain::QuickForVideo)));
  EXPECT_FALSE(Await(levels.RpcPatrolGain(Levels::PatrolGain::QuickForVideo)));
  int quick = 0;
  while (quick < 10 && Await(levels.RpcPatrolGain(Levels::PatrolGain::Quick))) ++quick;
  EXPECT_EQ(quick, 3);
}

TEST_F(LevelCalls, AGoldLevelPaysPerKillAndUsesUpAttempts) {
  ASSERT_TRUE(Await(Utils::Game::RequestEnterDailyFight(2101, {111})));
  EXPECT_EQ(Global<GameSession>().battleData->Term, IntList{111});
  EXPECT_EQ(Global<LocalSave>()->fightData.LevelID, 2101);
  ArgLevelSettle result = Result(2101, true);
  // The eleven kills include the boss: ten enemies at 6 gold and the boss at 380 make 440. The
  // sweep pays the same 440 and takes the second attempt, so the last entry is refused.
  result.set_level_kill(11);
  result.set_boss_kill(1);
  ASSERT_TRUE(Await(Global<DailyLevels>().RpcDayChallengeDone(result)));
  EXPECT_EQ(pushed.Take().Get(GoldID), 10 * 6 + 380);
  ASSERT_TRUE(Await(Utils::Game::ReqeustDailySweep(2101)));
  EXPECT_EQ(pushed.Take().Get(GoldID), 440);
  EXPECT_FALSE(Await(Utils::Game::RequestEnterFight(2101)));
}

}  // namespace
