#include "app/data_folder.h"
#include "battle/allies/ally_run.h"
#include "battle/core/battle_entity_pool.h"
#include "battle/level_events/base_level_event.h"
#include "battle/scene/fight_save.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/weapons/aim.h"
#include "framework/art/spine_animation.h"
#include "tables/level_tables.h"
#include "tables/wave_tables.h"

namespace {

constexpr int32_t kIntensifier = 1, kPot = 2, kTower = 3, kWhetstone = 8301;

struct LevelEvents : testing::Test {
  AllyRun run;

  LifeRef<BaseLevelEvent> Place(int32_t id, Vec2 at) {
    const auto row = Utils::Table::Load<DRLevelEvent>(id);
    LifeRef<BaseLevelEvent> placed;
    BattleEntityPool::Get<BaseLevelEvent>(row->Prefab, EntityType::LevelEvent, run,
                                          [&](BaseLevelEvent& event) {
                                            placed = event;
                                            event.InitShow(at);
                                            event.SetData(row, BattleDropType::AutoSpawnNature);
                                          });
    run.Play(0.1);
    return placed;
  }
  // Three shots open anything here. Returns whether it is still there before the last of them.
  bool ShootOpen(const LifeRef<BaseLevelEvent>& event, const char* picture) {
    for (int shot = 0; shot < 2; ++shot) {
      event->TakeDamage(run.hero(), 1000, nullptr, PopTextType::None);
      run.Play(0.3);
    }
    run.Picture(picture);
    const bool closed = bool(event);
    event->TakeDamage(run.hero(), 1000, nullptr, PopTextType::None);
    return closed;
  }
  void SetUp() override {
    for (const int32_t id : {kIntensifier, kPot, kTower}) {
      auto& row = BattleRun::Edit<DRLevelEvent>(id);
      row.Param1 = 3;
      row.Param2 = 4;
    }
    run.Begin();
  }
};

TEST_F(LevelEvents, APotFliesToTheHeroAfterItsHitsAndTheIntensifierRaisesWhatWasInIt) {
  TheBattle().enemiesSpawn->WavesTable = Utils::Table::Load<DRWaves>(101);
  TheBattle().OnPickWeaponEvent = [](WeaponGroupType) { return Utils::Table::Load<DRWeapon>(kWhetstone); };
  const auto pot = Place(kPot, {0.8f, 4});
  EXPECT_TRUE(ShootOpen(pot, "event_pot"));
  EXPECT_TRUE(run.Until([&] { return !pot; }, 2));
  run.Play(0.2);
  ASSERT_EQ(run.hero().GetWeaponLevel(kWhetstone), 0);
  EXPECT_TRUE(run.Shows("UIBattle", "Whetstone improved"));

  EXPECT_TRUE(ShootOpen(Place(kIntensifier, {0.5f, 4}), "event_intensifier"));
  ASSERT_TRUE(run.Until([&] { return run.Opens("UIIntensifierDraw"); }, 2));
  run.Play(1);
  run.Tap("OnClickStop");
  run.Picture("event_reel");
  run.Tap("OnClickGet", 2);
  EXPECT_EQ(run.hero().GetWeaponLevel(kWhetstone), 1);
}

TEST_F(LevelEvents, AnIntensifierThatComesAfterTheEndSpinsNoReel) {
  ShootOpen(Place(kIntensifier, {0.5f, 4}), "event_intensifier_late");
  TheBattle().PassFail();
  run.Play(1);
  EXPECT_FALSE(run.Opens("UIIntensifierDraw"));
}

TEST_F(LevelEvents, ATowerIsLitByShotsOrByTheHeroAndFiresForItsLife) {
  run.Crowd();
  const Vec2 home = run.hero().WPosition();
  auto tower = Place(kTower, {1, 1});
  run.Play(2);
  run.hero().SetPosition({-3, 0});  // one of the two seconds runs back
  run.Play(1);
  run.hero().SetPosition(home);
  run.Play(1.7);
  EXPECT_TRUE(WeaponRun::Out().empty());
  run.Play(2);
  EXPECT_GT(run.Harm(), 0);
  run.Play(10);
  EXPECT_TRUE(tower);
  run.Play(0.5);
  EXPECT_FALSE(tower);
  EXPECT_TRUE(WeaponRun::Out().empty());

  const int64_t before = run.Harm();
  tower = Place(kTower, {1, 4});
  EXPECT_TRUE(ShootOpen(tower, "event_tower"));
  const auto* figure = run.hero().object().FindBelow<SpineAnimation>();
  EXPECT_FALSE(run.Until([&] { return figure->AnimationName() == "atk"; }, 3))
      << "the hero has no part in it";
  run.Picture("event_tower_lit");
  EXPECT_GT(run.Harm(), before);
}

TEST(ContinuedTower, BurnsForTheRestOfItsTime) {
  const auto tower = [] { return TheBattle().object().FindBelow<BaseLevelEvent>(); };
  DataFolder device;
  {
    AllyRun run(device.path);
    run.Edit<DRWaves>(101).EventDrops = {"(2,4,500,1,3,0)"};
    run.Edit<DRLevelEvent>(kTower).Param1 = 1;
    run.Edit<DRLevelEvent>(kTower).Param2 = 2;
    run.Begin();
    ASSERT_TRUE(run.Until([&] { return tower(); }, 3));
    tower()->Hurt(1);
    run.Play(6);  // of 12
    InBattle<FightSave>().SaveBattle();
  }
  AllyRun run(device.path);
  run.Continue({.waves = false, .screen = true});
  ASSERT_TRUE(run.Until([&] { return tower(); }, 1));
  const LifeRef<BaseLevelEvent> lit = *tower();
  run.HoldFire();
  const Enemy& burnt = run.Dummy(lit->WPosition() + Vec2{0.5f, 0});
  run.Play(4);
  run.Picture("event_tower_continued");
  EXPECT_TRUE(lit);
  EXPECT_GT(WeaponRun::Lost(burnt), 0);
  run.Play(3);
  EXPECT_FALSE(lit);
}

TEST_F(LevelEvents, WeaponsLeaveATowerAloneOnceItIsLit) {
  for (const bool by_shots : {true, false}) {
    const auto tower = Place(kTower, by_shots ? Vec2{1, 5} : Vec2{1, 1});
    Aim aim(*run.hero().FirstWeapon());
    ASSERT_TRUE(run.Until([&] { return aim.Remembered(); }, 2)) << by_shots;
    if (by_shots) ShootOpen(tower, "event_tower_shot");
    EXPECT_TRUE(run.Until([&] { return !aim.Remembered(); }, 4)) << by_shots;
    EXPECT_TRUE(tower) << by_shots;
    tower->DestoryDropObj();
  }
}

TEST_F(LevelEvents, OfTwoParkourGatesTheSecondWaitsASecond) {
  for (const auto& [id, type] :
       {std::pair{2701, ParkourItemType::Buff}, {kWhetstone, ParkourItemType::Weapon}})
    BattleEntityPool::GetReal("Gate", EntityType::ParkourEvent, run, [this, id, type](ActorEntity* gate) {
      gate->object().SetPosition(run.hero().WPosition());
      dynamic_cast<IParkourEvent&>(*gate).InitData(id, type);
    });
  run.Play(0.9);
  EXPECT_TRUE(run.hero().buff.GetTargetBuff(2701));
  EXPECT_EQ(run.hero().GetWeaponLevel(kWhetstone), -1);
  run.Play(2.5);
  EXPECT_EQ(run.hero().GetWeaponLevel(kWhetstone), 0);
}

}  // namespace
