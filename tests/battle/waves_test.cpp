#include "battle/battle_run.h"
#include "battle/choices/card_draw.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/drops/drop_item_manager.h"
#include "battle/drops/pickups.h"
#include "battle/enemies/enemy.h"
#include "battle/modes/tower_run.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/battle_tips.h"
#include "battle/scene/boss_fence.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/kills.h"
#include "battle/scene/party.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/waves/enemies_spawn.h"
#include "data/heroes/heroes.h"
#include "data/player/game_session.h"
#include "framework/enumerations/battle.h"
#include "framework/enumerations/levels.h"
#include "framework/hearing.h"
#include "framework/loading/scene_change.h"
#include "inventory.pb.h"
#include "tables/enemy_tables.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "tables/tower_tables.h"
#include "tables/wave_tables.h"
#include "util/contains.h"

using Const::TableDefine::EventAlerts;
using Const::TableDefine::Level::PassType;
using testing::ElementsAre;

namespace {

constexpr int32_t kBoss = 2001;

EnemiesSpawn& Spawner() { return *TheBattle().enemiesSpawn; }

// Level 1 with two waves of the test's own, and a hero who does not shoot.
struct Waves : testing::Test {
  BattleRun run;
  DRLevel& level = run.Edit<DRLevel>(1);
  DRWaves& first = run.Edit<DRWaves>(101);
  DRWaves& last = run.Edit<DRWaves>(106);
  Waves() {
    level.WavesTime = {0, 20};
    level.EnemyWaves = {101, 106};
    level.InitialExp = {};
    first.NormalEnemyGroup = last.NormalEnemyGroup = {};
    last.BOSSGroup = {"(2001,1)"};
  }
  void Start(IntList terms = {}) {
    run.Start({.terms = terms});
    InBattle<BattleCheats>().GM_ChangeWeaponSlot(0, true);
    InBattle<BattleCheats>().GM_God = true;
  }
  void KillAll() {
    InBattle<Pickups>().GMBomb();
    run.Play(0.2);
  }
};

}  // namespace

TEST_F(Waves, BatchesComeOnTimeUpToTheCapAndShareTheExperience) {
  first.NormalEnemyGroup = {"(1001,2000,3,0,0,0)"};
  first.TotalExp = 300;
  first.EnemyMax = 8;
  Start();
  IntList counts;
  for (double wait : {0.7, 0.5, 2.0, 2.0, 2.0}) {
    run.Play(wait);
    counts.push_back(Spawner().EnemyCount);
  }
  EXPECT_THAT(counts, ElementsAre(0, 3, 6, 8, 8));
  for (const Enemy* enemy : InBattle<Targets>().LivingEnemies()) EXPECT_EQ(enemy->exp, 10);
}

TEST_F(Waves, ALimitedGroupEndsAndADelayedOneWaits) {
  first.NormalEnemyGroup = {"(1001,1000,2,2,0,0)", "(1002,1000,1,1,0,0)"};
  first.DelaySpawn = {0, 5};
  Start();
  run.Play(5);
  EXPECT_EQ(Spawner().EnemyCount, 4);
  run.Play(5);
  EXPECT_EQ(Spawner().EnemyCount, 5);
}

TEST_F(Waves, TheLastOnesStillComeWhenTheFieldIsEmptyAndComeAtOnce) {
  last.NormalEnemyGroup = {"(1001,1,2,1,0,0)", "(1002,1,3,1,0,0)", "(1001,1,4,1,0,0)", "(1002,3000,9,0,0,0)"};
  last.DelaySpawn = {0, 60, 90};
  last.BOSSGroup = {"(2001,1)"};
  Start();
  run.Play(21);
  for (const int32_t next : {3, 3, 4}) {  // the boss and two, then those who are late
    EXPECT_EQ(Spawner().EnemyCount, next);
    EXPECT_FALSE(TheBattle().CheckPassState());
    KillAll();
  }
  EXPECT_TRUE(TheBattle().CheckPassState()) << "the endless group does not come";
}

TEST(Formations, PlaceABatch) {
  const struct {
    QueueMode mode;
    float first, second;
    std::vector<Vec2> offsets;
  } cases[] = {
      {QueueMode::LongStrip, 0, 2, {{0, 0}, {0, 0}, {2, 0}, {-2, 0}, {4, 0}}},
      {QueueMode::LongStrip, 1, 2, {{0, 0}, {0, 0}, {1, 2}, {-1, 2}}},
      {QueueMode::Rectangle, 3, 1, {{1, 0}, {0, 0}, {-1, 0}, {1, 1}}},
      {QueueMode::Surround, 2, 0, {{2, 0}, {0, 2}, {-2, 0}, {0, -2}}},
      {QueueMode::Vertical, 0, 1.5f, {{0.5f, 0}, {0.5f, 1.5f}}},
      {QueueMode(9), 0, 1, {{1, 0}, {0, 0}, {-1, 0}}},
  };
  for (const auto& c : cases) {
    const SpawnGroup group{.enemy = {.queueModel = c.mode}, .QueueParam1 = c.first, .QueueParam2 = c.second};
    for (size_t i = 0; i < c.offsets.size(); ++i) {
      const Vec2 at = FormationPosition(group, i, c.offsets.size(), {0, 1}, 0.5f) - kFormationStart;
      EXPECT_LT((at - c.offsets[i]).Length(), 1e-4) << int(c.mode) << " #" << i << ": " << at.ToText();
    }
  }
}

TEST_F(Waves, TheBossIsAnnouncedAndTheLevelPassesWhenTheFieldIsClear) {
  last.BOSSGroup = {"(2001,1)", "(2001,1)", "(2001,1)"};
  last.BOSSGroup2 = {"(2002,1)"};
  Hearing hearing;
  Start();
  run.Play(0.5);
  EXPECT_TRUE(hearing.now.contains("Hollowmere/music_battle.ogg"));
  IntList alerts;
  TheBattle().OnAlertsEvent.Add(run, [&](EventAlerts) { alerts.push_back(TheBattle().FightTime()); });
  run.Play(22);
  EXPECT_THAT(alerts, ElementsAre(18));
  const auto& bosses = InBattle<Targets>().BossEnemys;
  ASSERT_EQ(bosses.size(), 2u);
  EXPECT_GT(std::abs(bosses[0]->WPosition().x - bosses[1]->WPosition().x), 2) << "they stand side by side";
  EXPECT_TRUE(Spawner().BossFighting && Spawner().AllCreateOver());
  EXPECT_TRUE(hearing.now.contains("Hollowmere/music_boss.ogg"));
  EXPECT_FALSE(hearing.now.contains("Hollowmere/music_battle.ogg"));
  EXPECT_FALSE(TheBattle().CheckPassState());
  KillAll();
  EXPECT_FALSE(Spawner().BossFighting);
  Spawner().SpawnEnemy({.type = ActorType::EnemyBoss, .ID = kBoss});
  run.Play(2);
  EXPECT_TRUE(Spawner().BossFighting) << "a later one of the same wave has his bar too";
  KillAll();
  EXPECT_TRUE(TheBattle().CheckPassState() && TheBattle().IsVictory);
}

TEST_F(Waves, BossesWhoComeTogetherKeepApart) {
  first.BOSSGroup2 = last.BOSSGroup2 = {"(2001,1)", "(2004,1)"};
  last.BOSSGroup = {};
  Start();
  const auto& bosses = InBattle<Targets>().BossEnemys;
  for (const double wave : {5, 17}) {  // those of the second wave come from the pool
    run.Play(wave);
    ASSERT_EQ(bosses.size(), 2u);
    EXPECT_NEAR(bosses[1]->WPosition().x - bosses[0]->WPosition().x, 3, 0.1);
    if (wave == 5) KillAll();
  }
  bosses[0]->SetPosition(bosses[1]->WPosition() + Vec2{-0.5f, 0});  // a leap or a charge
  run.Play(2);
  EXPECT_GT((bosses[0]->WPosition() - bosses[1]->WPosition()).Length(), 2.3);
}

TEST_F(Waves, EachPassRuleEndsTheLevelAtItsOwnMoment) {
  first.NormalEnemyGroup = {"(1001,4000,2,0,0,0)"};
  const struct {
    PassType type;
    int32_t param, second;
  } cases[] = {{PassType::Survival, 7, 7}, {PassType::KillAmount, 5, 9}, {PassType::KillBoss, kBoss, 20}};
  for (const auto& c : cases) {
    level.PassType = int32_t(c.type);
    level.PassTypeParam = c.param;
    Start();
    for (int i = 0; i < 200 && !TheBattle().CheckPassState(); ++i) KillAll();
    EXPECT_TRUE(TheBattle().IsVictory);
    EXPECT_EQ(TheBattle().FightTime(), c.second) << int(c.type);
    run.Leave();
  }
}

TEST_F(Waves, EnemiesThatCannotBeCreatedDoNotKeepTheLevelOpen) {
  run.errors_expected = true;
  run.Edit<DREnemy>(kGrunt).Model = "";
  run.Edit<DREnemy>(kBoss).Model = "Nope";
  last.EliteEnemyGroup = {"(4711,1,0)"};
  Start();
  EXPECT_TRUE(run.Until([] { return TheBattle().IsVictory; }, 22));
  EXPECT_TRUE(run.log.Find("enemy 2001 could not be created"));
}

TEST_F(Waves, LevelBuffsSpeedUpTheClockAndDoubleTheBossDespiteAnUnknownOne) {
  DRLeveBuff& clock = run.Edit<DRLeveBuff>(111);
  clock.Type = 101;
  clock.Param1 = 1;
  run.Edit<DRLeveBuff>(113).Type = 115;
  level.Term = {113};
  Start({4711, 111});
  run.Play(11);
  EXPECT_EQ(InBattle<Targets>().BossEnemys.size(), 2u);
}

TEST_F(Waves, TimedDropsStopAtTheirCapUnlessItIsShared) {
  run.Edit<DRItem>(204004).AutomaticGet = false;
  run.Edit<DRItem>(205004).AutomaticGet = false;
  for (const auto& [entry, later] :
       {std::pair("(6,7,1000,2,1003,0)", 0u), std::pair("(6,7,1000,5,1003,1)", 8u)}) {
    first.NatureDrops = {entry};  // the drop has four pieces
    Start();
    run.Play(5);
    EXPECT_EQ(TheBattle().dropItemMng->Count(), 8u);
    for (DropBase* drop : TheBattle().dropItemMng->All()) drop->PickEvent();
    run.Play(5);
    EXPECT_EQ(TheBattle().dropItemMng->Count(), later);
    run.Leave();
  }
}

TEST(Tower, AContinuedFloorKeepsItsClockAndItsWaitingBoss) {
  DataFolder device;
  const auto prepare = [](BattleRun& run) {
    DRLevel& level = run.Edit<DRLevel>(3001);
    level.WavesTime = {0, 3, 30};
    level.EnemyWaves = {101, 106, 102};
  };
  {
    BattleRun run(device.path);
    prepare(run);
    run.StartUnasked(3001);
    run.Dummy({0, 11});
    ASSERT_TRUE(run.Until([] { return Spawner().CurWave == 1; }, 7));
    EXPECT_EQ(Spawner().waveClock, 6);
    EXPECT_TRUE(InBattle<Targets>().BossEnemys.empty()) << "he waits for an empty field";
  }
  BattleRun run(device.path);
  prepare(run);
  run.Continue();
  EXPECT_EQ(Spawner().waveClock, 6);
  EXPECT_EQ(Spawner().NextWaveTime, 60);
  const auto boss_has_come = [] {
    if (!InBattle<Targets>().BossEnemys.empty()) return true;
    InBattle<Pickups>().GMBomb();
    return false;
  };
  ASSERT_TRUE(run.Until(boss_has_come, 5));

  const auto next_floor = [] {
    InBattle<Pickups>().GMBomb();
    return InBattle<TowerRun>().TowerFloorCount == 2;
  };
  ASSERT_TRUE(run.Until(next_floor, 60));
  EXPECT_TRUE(Contains(Utils::Table::Load<DRChallengeData>(2)->LevelGroups, TheBattle().Level->Id));
  EXPECT_EQ(TheBattle().heroes.size(), 1u);
  EXPECT_FALSE(TheBattle().GameOver);
}

TEST(ContinuedWave, StillBringsThoseWhoWereOnTheirWay) {
  DataFolder device;
  const auto prepare = [](BattleRun& run) {
    DRWaves& wave = run.Edit<DRWaves>(101);
    wave.NormalEnemyGroup = {"(1001,1000,1,1,0,0)", "(1002,1000,2,1,0,0)"};
    wave.DelaySpawn = {0, 8};
  };
  {
    BattleRun run(device.path);
    prepare(run);
    run.StartUnasked(1);
    InBattle<BattleCheats>().GM_ChangeWeaponSlot(0, true);
    ASSERT_TRUE(run.Until([] { return Spawner().EnemyCount == 1; }, 3));
    run.Play(4);
  }
  BattleRun run(device.path);
  prepare(run);
  run.Continue();
  InBattle<BattleCheats>().GM_ChangeWeaponSlot(0, true);
  EXPECT_TRUE(run.Until([] { return Spawner().EnemyCount == 3; }, 12));
}

TEST(ContinuedWave, OffersAHelperOnlyUntilHeHasJoined) {
  constexpr int32_t kBirdJoins = 10600;
  for (const bool joins : {false, true}) {
    DataFolder device;
    const auto offers = [] { return InBattle<BattleTips>().TipsSuperWeaponList.size(); };
    {
      BattleRun run(device.path);
      run.Edit<DRWaves>(101).SkillAid = kBirdJoins;
      run.Start({.heroes = {kIceDragon}});
      EXPECT_EQ(offers(), 1u);
      if (joins) run.Take(kBirdJoins);
      run.Play(4);
    }
    BattleRun run(device.path);
    run.Edit<DRWaves>(101).SkillAid = kBirdJoins;
    run.Continue();
    EXPECT_EQ(offers(), joins ? 0u : 1u);
  }
}

TEST(Helpers, AreNotOfferedOnceACardHasFilledTheLastPlace) {
  BattleRun run;
  run.Edit<DRWaves>(101).SkillAid = HeroCardOf(kFireBird);
  run.Start({.heroes = {kIceDragon, kThunderStrike, 501004, 501005}});
  auto& tips = InBattle<BattleTips>();
  ASSERT_EQ(tips.TipsSuperWeaponList.size(), 1u);
  run.Take(HeroCardOf(501006));
  run.Play(1);
  ASSERT_EQ(InBattle<Party>().roster.size(), kMaxHeroesInBattle);
  tips.CheckWeaponDrawing();
  EXPECT_FALSE(Utils::UI::IsOpen("UIWeaponDrawing"));
}

TEST(Helpers, MayBeHeroesWhomThePlayerHasSetAside) {
  constexpr int32_t kOwned = 501006;
  BattleRun run;
  run.Edit<DRWaves>(101).SkillAid = HeroCardOf(kOwned);
  Global<Heroes>().RoleInfo.Change([](proto::inventory::RoleList& roster) {
    auto& role = (*roster.mutable_list())[std::to_string(kOwned)];
    role.set_role_id(std::to_string(kOwned));
    role.set_level(1);
    role.set_disable(true);
  });
  run.Start({.heroes = {kIceDragon}});
  EXPECT_FALSE(InBattle<BattleTips>().TipsSuperWeaponList.empty());
}

TEST(HeroTrial, TeachesAHeroWhomThePlayerHasSetAside) {
  constexpr int32_t kTrial = 7001;
  BattleRun run;
  Global<Heroes>().RoleInfo.Change([](proto::inventory::RoleList& roster) {
    auto& role = (*roster.mutable_list())[std::to_string(kFireBird)];
    role.set_battle(false);
    role.set_disable(true);
  });
  run.StartUnasked(kTrial, {.waves = false});
  const IntList& offer = ChooseSkillMgr::Instance().RandomSkills(3, false);
  EXPECT_FALSE(Contains(offer, kNoCard));
}

// Later the cards have filled all places, and the hero with whom everyone begins is always there.
TEST(Helpers, ComeEarlyAndAreSomebodyNew) {
  const BattleRun run;
  for (const DRLevel& level : Utils::Table::LoadAll<DRLevel>())
    for (size_t i = 0; i < level.EnemyWaves.size(); ++i) {
      const int32_t helper = Utils::Table::Load<DRWaves>(level.EnemyWaves[i])->SkillAid;
      EXPECT_TRUE(helper == 0 || (i < 2 && helper != HeroCardOf(Const::DefaultRoleID))) << level.Id;
    }
}

// A fence gives a boss who paces his points; without it he would walk to the wall and stay there.
TEST(BossWaves, AreAnnouncedAndFencedWhereTheBossPaces) {
  const BattleRun run;
  for (const DRLevel& level : Utils::Table::LoadAll<DRLevel>()) {
    bool fenced = false;
    for (int32_t id : level.EnemyWaves) {
      const DRWaves& wave = *Utils::Table::Load<DRWaves>(id);
      const bool brings_boss = !wave.BOSSGroup.empty() || !wave.BOSSGroup2.empty();
      EXPECT_EQ(EventAlerts(wave.EventAlerts) == EventAlerts::Boss, brings_boss) << id;
      for (auto column : {&DRWaves::BOSSGroup, &DRWaves::BOSSGroup2})
        for (const auto& boss : ReadParts<BossEntry>(wave, column))
          if (AI(Utils::Table::Load<DREnemy>(boss.Enemy)->AI) == AI::CommandMove)
            EXPECT_TRUE(fenced) << level.Id;
      fenced |= !wave.BattleWalls.empty();
    }
  }
}

TEST(ContinuedWave, PutsUpTheFenceOfItsBossAgain) {
  DataFolder device;
  const auto prepare = [](BattleRun& run) {
    DRLevel& level = run.Edit<DRLevel>(1);
    level.WavesTime = {0, 4};
    level.EnemyWaves = {101, 106};
    run.Edit<DRWaves>(101).BattleWalls = "Stakes";
    run.Edit<DRWaves>(106).EventAlerts = int32_t(EventAlerts::Boss);
  };
  const auto fenced = [] { return bool(InBattle<BossFence>().curFence); };
  {
    BattleRun run(device.path);
    prepare(run);
    run.StartUnasked(1);
    ASSERT_TRUE(run.Until([] { return !InBattle<Targets>().BossEnemys.empty(); }, 10));
    EXPECT_TRUE(fenced());
    run.Play(4);
  }
  BattleRun run(device.path);
  prepare(run);
  run.Continue();
  EXPECT_TRUE(run.Until(fenced, 2));
  InBattle<Pickups>().GMBomb();
  run.Play(0.5);
  EXPECT_FALSE(fenced()) << "it falls with him";
}

// Whoever closes the game loses time, and wins nothing.
TEST(ContinuedWave, BringsNothingForTheSecondTime) {
  DataFolder device;
  const auto prepare = [](BattleRun& run) {
    DRWaves& wave = run.Edit<DRWaves>(101);
    wave.NormalEnemyGroup = {"(1001,1000,2,0,0,0)"};
    wave.TotalExp = 300;
    run.Edit<DRLevel>(1).InitialExp = {};
  };
  const auto earned = [] {
    const Hero& hero = *TheBattle().controlHero;
    int32_t sum = hero.Exp;
    for (int32_t level = 1; level < hero.Level; ++level)
      sum += Utils::Table::Load<DRFightLevelExp>(level)->Exp;
    return sum;
  };
  const auto clear_for = [](BattleRun& run, int seconds) {
    for (int i = 0; i < seconds; ++i) {
      run.Play(1);
      InBattle<Pickups>().GMBomb();
    }
    InBattle<FightSave>().SaveBattle();
  };
  int32_t first = 0;
  {
    BattleRun run(device.path);
    prepare(run);
    run.StartUnasked(1);
    clear_for(run, 8);
    first = earned();
    EXPECT_GT(first, 0);
  }
  for (int visit = 0; visit < 3; ++visit) {
    BattleRun run(device.path);
    prepare(run);
    run.Continue();
    clear_for(run, 7);
    EXPECT_EQ(earned(), first);
  }
  BattleRun run(device.path);
  prepare(run);
  run.Continue();
  clear_for(run, 12);
  EXPECT_GT(earned(), first) << "what was still to come, comes";
}

// Who closes the game again and again neither fights several waves at once nor gets rid of one.
TEST(ContinuedWave, FillsTheFieldAgainButDoesNotCrowdIt) {
  DataFolder device;
  int32_t first = 0;
  for (int visit = 0; visit < 5; ++visit) {
    BattleRun run(device.path);
    run.Edit<DRWaves>(101).NormalEnemyGroup = {"(1001,1000,2,0,0,0)"};
    run.Edit<DRWaves>(101).EnemyMax = 100;
    if (visit == 0)
      run.StartUnasked(1);
    else
      run.Continue();
    InBattle<BattleCheats>().GM_ChangeWeaponSlot(0, true);
    InBattle<BattleCheats>().GM_God = true;
    if (visit == 2) {
      InBattle<Pickups>().GMBomb();
      run.Play(0.1);
      InBattle<FightSave>().SaveBattle();
      EXPECT_LT(Spawner().EnemyCount, 3);
      continue;
    }
    run.Play(8);
    if (visit == 0) first = Spawner().EnemyCount;
    EXPECT_NEAR(Spawner().EnemyCount, first, 2) << visit;
    InBattle<FightSave>().SaveBattle();
  }
}
