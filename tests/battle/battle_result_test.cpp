/*
 * Ends fights by victory or defeat and checks what the settlement pays, records and shows. Most of
 * them run without waves, so that the outcome depends only on what the test puts in. The result
 * travels to the server as rpc/rpc_level_settle, and the run's link can lose answers, refuse
 * requests, fall silent or close its lines at a chosen moment. The tests of saves end one run and
 * open another over the same folder, to see whether the fight is offered, continued or forgotten.
 */
#include "battle/result/battle_result.h"

#include "app/data_folder.h"
#include "app/player_helpers.h"
#include "battle/battle_run.h"
#include "battle/drops/pickups.h"
#include "battle/enemies/enemy.h"
#include "battle/scene/battle_report.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/kills.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "data/core/server_connection.h"
#include "data/handbook/handbooks.h"
#include "data/levels/level_entry.h"
#include "data/levels/levels.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "data/player/server_storage.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "tables/wave_tables.h"
#include "ui/screens/heroes/hero_cell.h"
#include "user.pb.h"

namespace {

using Const::GoldID;

struct BattleResults : testing::Test {
  BattleRun run;
  static int64_t Gold() { return Global<Wallet>().GetItemCount(GoldID); }
  // Lets the game run until the screen is there or the time is up. A check that a screen does not
  // open therefore spends the whole time, and what follows it happens that much later.
  bool Opens(const char* screen, double seconds = 3) {
    return run.Until([=] { return Utils::UI::FindUI(screen) != nullptr; }, seconds);
  }
};

TEST_F(BattleResults, AFirstVictoryPaysTheLootAndSelectsTheNextLevel) {
  run.Start({.waves = false});
  const int64_t before = Gold();
  InBattle<Pickups>().Gold = 30;
  InBattle<Pickups>().getItems.Add(GoldID, 4);  // from a chest
  TheBattle().PassLevel();
  ASSERT_TRUE(Opens("UILevelVictory"));
  // 30 collected and 4 from the chest make 34, and the first victory adds 300. The wallet must
  // then grow by the same 334.
  EXPECT_EQ(InBattle<BattleSettlement>().Rewards().Get(GoldID), 34 + 300);
  EXPECT_EQ(Gold(), before + 334);
  EXPECT_EQ(Global<Levels>().Levelid(), 2);
  // No enemy came, so the wall is unhurt and the level is recorded with 100 percent.
  EXPECT_EQ(Global<Levels>().LevelInfo->blood_box_list(0).blood(), 100);
  EXPECT_TRUE(Global<GameSession>().gameData->IsFirstPass);
}

TEST_F(BattleResults, WhatBurnsOrFallsAfterTheEndChangesNeitherStarsNorKills) {
  constexpr int32_t kSmouldering = 9003;
  run.Start({.waves = false});
  Enemy& enemy = run.Dummy({0, 6});
  Wall& wall = *TheBattle().wall;
  // Put on before the end, but no time passes in between, so it could burn only after the fight is
  // decided.
  wall.AddBuff(kSmouldering, nullptr, nullptr);
  TheBattle().PassLevel();
  // The order matters: the enemy dies after the victory, so it is dead but must not count as a
  // kill.
  enemy.Hurt(INT32_MAX);
  ASSERT_TRUE(Opens("UILevelVictory"));
  EXPECT_TRUE(enemy.IsDead);
  EXPECT_EQ(InBattle<Kills>().KillAmount, 0);
  EXPECT_EQ(wall.Hp, wall.MaxHp());
  EXPECT_EQ(Global<Levels>().LevelInfo->blood_box_list(0).blood(), 100);
}

TEST_F(BattleResults, TheHandbookCountsTheLeadersWeapon) {
  run.Start({.heroes = {kFireBird, kIceDragon}, .waves = false});
  TheBattle().PassLevel();
  ASSERT_TRUE(Opens("UILevelVictory"));
  const auto& skills = Global<Handbooks>().Book(Handbooks::HandbookType::Skill).list();
  EXPECT_EQ(skills.at("10600").progress(), 1);
  // The second hero's weapon may be missing from the book or stand there without progress. Both
  // are right.
  EXPECT_FALSE(skills.contains("10900") && skills.at("10900").progress() > 0);
}

TEST_F(BattleResults, ALostAnswerIsPaidOnceAfterTheReconnect) {
  run.errors_expected = true;
  run.Start({.waves = false});
  const int64_t before = Gold();
  TheBattle().PassFail();
  // From here on requests reach the server but their answers do not come back, so the server may
  // have paid while the game does not know it.
  run.link->lose_answers = 1000;
  run.Play(1.5);
  run.link->CloseLines();
  EXPECT_FALSE(Opens("UILevelFail", 15));
  // A lost answer is not a refusal, so the player must not be told that the result was turned
  // down.
  EXPECT_FALSE(run.Asked("didn't accept"));

  run.link->lose_answers = 0;
  ASSERT_TRUE(Opens("UILevelFail", 30));
  // The result was sent more than once, yet the reward is added once and the server counts one
  // defeat.
  EXPECT_EQ(Gold(), before + TheBattle().Level->JoinReward.Get(Const::GoldID));
  EXPECT_EQ(Global<ServerStorage>().StorageData->fail_times, 1);
}

// The player's records are read again before the result is sent again, and know of the victory by then.
TEST_F(BattleResults, AFirstVictoryWhoseAnswerWasLostStaysAFirstOne) {
  run.errors_expected = true;
  run.Start({.waves = false});
  Global<Levels>().SetLevelid(1);
  run.link->lose_answers = INT32_MAX;
  // Answers get through again as soon as the game reports a request as unanswered. The first
  // result is thus surely lost, and the one sent again is answered.
  Global<ServerConnection>().Unanswered.Add(Owner(run), [this](bool) { run.link->lose_answers = 0; });
  TheBattle().PassLevel();
  // The long limit leaves room for the request to time out and for the reconnect that follows.
  ASSERT_TRUE(Opens("UILevelVictory", 150));
  EXPECT_EQ(Global<Levels>().Levelid(), 2);
  EXPECT_TRUE(Global<GameSession>().gameData->IsFirstPass);
}

TEST(BattleSaves, AFightThatWasSettledIsNotOfferedAgain) {
  for (const bool lost : {false, true}) {
    DataFolder device;
    {
      BattleRun run(device.path);
      run.errors_expected = true;
      run.Start({.waves = false});
      run.Play(4);
      // Shows that there was a saved fight to resume. Without it the check after the restart would
      // mean little.
      EXPECT_TRUE(Global<Levels>().CanResume());
      TheBattle().PassLevel();
      if (lost) run.link->lose_answers = 1000;
      // Waits until the request has reached the server, so that the level is settled there even
      // when the answer is lost.
      EXPECT_TRUE(run.Until([&] { return run.link->Count("rpc/rpc_level_settle") > 0; }, 5));
      run.Play(0.1);  // and the game is closed
    }
    BattleRun run(device.path);
    EXPECT_FALSE(Global<Levels>().CanResume()) << lost;
    EXPECT_EQ(Global<Levels>().UnusedRun(), 0);
  }
}

TEST(BattleSaves, AFightThatWasDecidedEndsInTheSameWay) {
  for (const bool victory : {false, true}) {
    DataFolder device;
    // Leaves level 1 with a single wave of three enemies at the start, so that killing them
    // decides the fight. The edits belong to one run and have to be made again in the second.
    const auto prepare = [](BattleRun& run) {
      run.Edit<DRLevel>(1).WavesTime = {0};
      run.Edit<DRLevel>(1).EnemyWaves = {101};
      run.Edit<DRWaves>(101).NormalEnemyGroup = {"(1001,1,3,1,0,0)"};
    };
    const auto decided = [] { return TheBattle().Settlement; };
    {
      BattleRun run(device.path);
      prepare(run);
      run.Start();
      ASSERT_TRUE(run.Until([] { return TheBattle().enemiesSpawn->EnemyCount == 3; }, 3));
      if (victory)
        InBattle<Pickups>().GMBomb();
      else
        TheBattle().wall->Hurt(INT32_MAX);
      // The run ends right when the fight is decided, before the result screen. The continued
      // fight must come to the same end by itself.
      ASSERT_TRUE(run.Until(decided, 3));
    }
    BattleRun run(device.path);
    prepare(run);
    run.Continue();
    EXPECT_TRUE(run.Until(decided, 3));
    EXPECT_EQ(TheBattle().IsVictory, victory);
  }
}

TEST(BattleSaves, TheTimeAtDoubleSpeedCountsOnInAContinuedFight) {
  DataFolder device;
  for (const bool continued : {false, true}) {
    BattleRun run(device.path);
    continued ? run.Continue({.waves = false}) : run.Start({.waves = false});
    run.Play(2);
    TheBattle().ChangeFightTimeSpeed(2);
    run.Play(3);
    // Only the time at double speed counts, not the two seconds before it. The first fight reaches
    // 3, and the continued one adds its own 3 to the saved 3.
    EXPECT_NEAR(InBattle<BattleReport>().DoubleTime, continued ? 6 : 3, 0.1);
    InBattle<FightSave>().SaveBattle();
  }
}

TEST(BattleSaves, AFightThatIsClosedWhileItLoadsIsOfferedAgain) {
  DataFolder device;
  {
    BattleRun run(device.path);
    run.Grant({{Const::EnergyID, 30}});
    // Started without waiting for its end, so that the run can be closed while the fight is still
    // loading.
    Spawn(Utils::Game::RequestEnterFight(1));
    ASSERT_TRUE(run.Until([] { return Battle::Instance() && TheBattle().ReadyOK; }, 5));
    // Nothing of the fight is saved yet, so the next start can know of it only from the entry
    // itself.
    ASSERT_FALSE(Global<LocalSave>()->hasFightData);
  }
  BattleRun run(device.path);
  EXPECT_EQ(Global<Levels>().UnusedRun(), 1);
}

TEST(BattleSaves, OfAnOlderVersionAFightGoesOnUnlessItWasSettled) {
  for (const bool settled : {false, true}) {
    DataFolder device;
    {
      BattleRun run(device.path);
      run.Start({.waves = false});
      run.Play(4);
      if (settled) {
        TheBattle().PassLevel();
        // Time for the settlement to finish before the records are changed to what the older
        // version left.
        run.Play(5);
      }
      // It noted neither the run of a fight, nor that a level was settled.
      Global<LocalSave>().Set(&SaveData::run, "");
      run.Change(
          [](auto& call) { call.player.template Change<proto::user::LevelRevive>().set_level_now(1); });
    }
    BattleRun run(device.path);
    EXPECT_EQ(Global<Levels>().CanResume(), !settled);
    EXPECT_EQ(Global<Levels>().UnusedRun(), 0);
  }
}

TEST_F(BattleResults, ARefusedResultLeadsOutAndDoesNotHauntTheNextBattle) {
  run.errors_expected = true;
  run.Start({.waves = false});
  // The server does not accept a result with this item, which makes it refuse the whole
  // settlement.
  InBattle<Pickups>().getItems.Add(299'998, 1);
  TheBattle().PassLevel();
  EXPECT_FALSE(Opens("UILevelVictory"));
  ASSERT_TRUE(run.Asked("didn't accept"));
  engine::Press("OnClickOk");
  ASSERT_TRUE(run.Until([] { return !Battle::Instance(); }, 5));

  run.Start({.waves = false});
  // Closing the lines forces a reconnect, at which an open result would be sent again. The count
  // stays at 1, so the refused one was dropped.
  run.link->CloseLines();
  run.Play(15);
  EXPECT_EQ(run.link->Count("rpc/rpc_level_settle"), 1);
}

TEST_F(BattleResults, ADefeatRecommendsTheHeroesOfTheLevel) {
  OpenAllFunctions(run);
  // The edit comes before the start, and the screen must show the heroes in this order.
  run.Edit<DRLevel>(1).RecommendHero = {kFireBird, kIceDragon};
  run.Start({.waves = false});
  TheBattle().PassFail();
  ASSERT_TRUE(Opens("UILevelFail"));
  const auto cells = Utils::UI::FindUI("UILevelFail")->object().AllBelow<AllRolePrefabItem>();
  ASSERT_EQ(cells.size(), 2u);
  EXPECT_EQ(cells[1]->data->table->Id, kIceDragon);
}

TEST_F(BattleResults, WhatACrateOnTheFieldHoldsIsPaid) {
  constexpr int32_t kCrate = 291900, kBeltDrawing = 213004, kDropOfBeltDrawings = 10013;
  run.Edit<DRItem>(kCrate).DropId = kDropOfBeltDrawings;
  run.Edit<DRItem>(kBeltDrawing).Value = 1;
  run.Start({.waves = false});
  InBattle<Pickups>().getItems.Add(kBeltDrawing, 7);
  TheBattle().PassFail();
  ASSERT_TRUE(Opens("UILevelFail"));
  // At least 7, since the reward of the level may add to what was picked up.
  EXPECT_GE(InBattle<BattleSettlement>().Rewards().Get(kBeltDrawing), 7);
}

TEST_F(BattleResults, AResultThatTheServerCannotSaveIsSentAgain) {
  run.errors_expected = true;
  run.Start({.waves = false});
  run.link->refuse["rpc/rpc_level_settle"] = {gameserver::Reply::Refused,
                                              R"({"code":0,"message":"SystemError"})"};  // its disk is full
  TheBattle().PassLevel();
  EXPECT_FALSE(Opens("UILevelVictory"));
  // The refusal holds for each request until it is taken away. Only then can pressing the button
  // send the same result with success.
  run.link->refuse.clear();
  engine::Press("OnClickOk");
  EXPECT_TRUE(Opens("UILevelVictory"));
}

TEST_F(BattleResults, AReconnectThatSavesTheResultAnswersTheQuestion) {
  run.errors_expected = true;
  run.Start({.waves = false});
  run.link->refuse["rpc/rpc_level_settle"] = {gameserver::Reply::Refused,
                                              R"({"code":0,"message":"SystemError"})"};
  TheBattle().PassLevel();
  EXPECT_TRUE(Opens("UIMessageBox"));
  run.link->refuse.clear();
  // Raised by hand in place of a real reconnect. The result is sent again without a press, and the
  // question has to close by itself.
  Global<ServerConnection>().Recovered.Raise();
  EXPECT_TRUE(Opens("UILevelVictory"));
  EXPECT_FALSE(Utils::UI::FindUI("UIMessageBox"));
}

TEST(BattleResult, OfAChallengeShowsItsRewardsAlsoWithoutALine) {
  for (const bool line : {true, false}) {
    BattleRun run;
    run.Start({.level = 2401, .waves = false});
    run.link->deaf = !line;
    if (!line) run.link->CloseLines();  // what the server pushes is lost
    TheBattle().PassLevel();
    ASSERT_TRUE(run.Until([] { return Utils::UI::FindUI("UILevelVictory") != nullptr; }, 3));
    constexpr int32_t kOil = 209002;
    // The expected amount comes from the level's own table, so the screen has to show it even if
    // the server's message never arrives.
    EXPECT_EQ(InBattle<BattleSettlement>().Rewards().Get(kOil),
              TheBattle().Level->ChallengeRewardBox1.Get(kOil));
    EXPECT_FALSE(Utils::UI::FindUI("UIAward"));
  }
}

TEST_F(BattleResults, OpensAtOnceWhenTheLineHangsAfterTheSettlement) {
  run.errors_expected = true;
  run.Start({.waves = false});
  TheBattle().PassLevel();
  // The server has the result by now. Whatever the game asks after it gets no answer, and the
  // screen must not wait for that.
  ASSERT_TRUE(run.Until([this] { return run.link->Count("rpc/rpc_level_settle") > 0; }, 3));
  run.link->silent = true;
  EXPECT_TRUE(Opens("UILevelVictory", 2));
}

TEST_F(BattleResults, AFestivalsDungeonIsSettled) {
  run.app.PassBy(5 * 24 * 3600);  // into the Frost Fair
  // Gives the game time to take in the new date before the dungeon is entered.
  run.Play(20);
  run.Start({.level = 8001, .waves = false});
  TheBattle().PassLevel();
  ASSERT_TRUE(Opens("UILevelVictory"));
  constexpr int32_t kCoin = 210009;
  EXPECT_EQ(InBattle<BattleSettlement>().Rewards().Get(kCoin), TheBattle().Level->JoinReward.Get(kCoin));
}

}  // namespace
