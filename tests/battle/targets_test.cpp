#include "battle/scene/targets.h"

#include "battle/battle_run.h"
#include "battle/drops/drops.h"
#include "battle/enemies/enemy.h"
#include "battle/scene/battle_cheats.h"
#include "data/player/drop_tables.h"
#include "framework/enumerations/battle.h"

using namespace Const::TableDefine::MoveLayer;
using testing::AnyOf;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

struct TargetQueries : testing::Test {
  BattleRun run;
  IAtkable *low, *middle, *high, *flyer;
  TargetQueries() {
    run.Start({.waves = false});
    InBattle<BattleCheats>().GM_ChangeWeaponSlot(0, true);
    middle = &run.Dummy({0, 6}, 300);
    high = &run.Dummy({2, 10}, 100);
    low = &run.Dummy({-3, 4}, 400);
    flyer = &run.Dummy({0, 3}, 200, kFlyer);
    run.Play(0.1);
  }
};

}  // namespace

TEST_F(TargetQueries, ChooseByPlaceLayerAndHitPoints) {
  Targets& t = InBattle<Targets>();
  EXPECT_EQ(t.GetNearestEnemy(FloorAndInAir), flyer);
  EXPECT_EQ(t.GetNearestEnemy(Floor), low);
  EXPECT_EQ(t.GetNearestEnemy({0, 7}, Floor), middle);
  EXPECT_EQ(t.GetNearestEnemy({0, 7}, Floor, 0, middle), high);
  EXPECT_EQ(t.GetNearestEnemy({0, 7}, Floor, 1), nullptr) << "the limit itself is outside";
  EXPECT_EQ(t.GetNewNearestEnemy(low, Floor, 7), middle);
  EXPECT_EQ(t.GetNearRandomTarget({2, 9}, 1, Floor), high);
  EXPECT_EQ(t.GetNewTarget(3.5f, {0, 5.9f}, flyer), middle);
  EXPECT_EQ(t.GetBoxAtkRangeFarthestEnemy(9, Floor), middle);
  EXPECT_EQ(t.GetCircleAtkRangeFarthestEnemy(6, FloorAndInAir), middle);
  EXPECT_THAT(t.GetNearestEnemyList(2, Floor), ElementsAre(low, middle));
  EXPECT_THAT(t.GetNearestEnemys({2, 9}, 9, Floor), ElementsAre(high, middle, low));
  EXPECT_THAT(t.GetFarthestEnemys({2, 9}, 2, FloorAndInAir), ElementsAre(low, flyer));
  EXPECT_THAT(t.GetNoRepeatRandomTarget(9), UnorderedElementsAre(low, middle, high, flyer));
  EXPECT_THAT(t.GetTargetAroundActor(middle, 9, 3.7f, FloorAndInAir), UnorderedElementsAre(low, flyer));
  EXPECT_THAT(t.GetPosAroundTargets(Vec2{0, 5}, 1, 4, Floor), ElementsAre(middle));
  EXPECT_THAT(t.OverlapCircleAll({0, 4.5f}, 1.45f), ElementsAre(middle, flyer)) << "their radius counts";
  EXPECT_EQ(t.GetHpLowestEnemy(), high);
  EXPECT_EQ(t.GetHpHighestEnemy(), low);
}

TEST_F(TargetQueries, SkipAnEnemyWhoseHitPointsAreReserved) {
  Targets& t = InBattle<Targets>();
  EXPECT_EQ(t.GetNearestEnemy(Floor, 400), low);
  run.Frame();
  EXPECT_EQ(t.GetNearestEnemy(Floor), middle);
  EXPECT_EQ(t.GetNearestEnemyIgnoreState(Floor), low);
  EXPECT_THAT(t.OverlapCircleAll({-3, 4}, 0.1f), ElementsAre(low));
}

TEST_F(TargetQueries, SkipAnEnemyWhoLeaps) {
  constexpr int32_t kThumperHare = 1007;
  Enemy& hare = run.Spawn(kThumperHare, {0, 2});
  const auto aimed_at = [&] { return std::ranges::count(InBattle<Targets>().visibleEnemyList, &hare) > 0; };
  EXPECT_TRUE(aimed_at());
  ASSERT_TRUE(run.Until([&] { return hare.Height > 0; }, 5));
  run.Frame();
  EXPECT_FALSE(aimed_at());
  EXPECT_TRUE(run.Until(aimed_at, 5)) << "once it has landed";
}

TEST_F(TargetQueries, PassOverWhoHasJustFallen) {
  for (IAtkable* fallen : {low, middle, flyer}) fallen->AsEnemy()->Kill();
  for (int i = 0; i < 20; ++i) EXPECT_EQ(InBattle<Targets>().GetRandomEnemy(Floor), high);
}

TEST_F(TargetQueries, PreferABossBelowTheLineSevenTimesInTen) {
  Targets& t = InBattle<Targets>();
  IAtkable* boss = &run.Dummy({3, 8}, 1000, 2001);
  const auto picks = [&](float line) {
    int count = 0;
    for (int i = 0; i < 1000; ++i) count += t.GetNearestEnemy(Floor, 0, line) == boss;
    return count;
  };
  EXPECT_EQ(picks(0), 0);
  EXPECT_NEAR(picks(9), 700, 50);
  EXPECT_EQ(t.GetPriorityTarget(), boss);
  TheBattle().attack_boss_y = 9;
  for (int i = 0; i < 10; ++i) EXPECT_THAT(t.GetNearestEnemyList(0, Floor), IsEmpty());
  int near_another = 0;
  for (int i = 0; i < 1000; ++i) near_another += t.GetNearestEnemy({-3, 4}, Floor, 1) == boss;
  EXPECT_NEAR(near_another, 700, 50) << "at any distance";
  for (int i = 0; i < 10; ++i)
    EXPECT_THAT(t.GetNearestEnemyList(4, Floor),
                AnyOf(ElementsAre(boss, low, middle, boss), ElementsAre(low, middle, boss, high)));
}

TEST_F(TargetQueries, ShootAtAChestOnlyWhileThereAreNoEnemies) {
  constexpr int32_t kCrate = 919002;
  InBattle<Drops>().DropItem(ProcessDropData(kCrate), {0, 2}, BattleDropType::AutoSpawn);
  run.Play(0.3);
  Targets& t = InBattle<Targets>();
  ASSERT_EQ(t.breakableList.size(), 1u);
  for (int i = 0; i < 30; ++i) EXPECT_EQ(t.GetNearestEnemy(Floor), low);
  for (Enemy* enemy : t.LivingEnemies()) enemy->ImmediatelyDead();
  run.Play(0.3);
  EXPECT_EQ(t.GetNearestEnemy(Floor), t.breakableList[0]);
}

TEST_F(TargetQueries, TheViewFollowsTheCamerasZoom) {
  Targets& t = InBattle<Targets>();
  IAtkable* outside = &run.Dummy({0, 13.4f});
  EXPECT_NEAR(t.ViewPortDistance({0, 13.4f}), 0.8f, 0.01f);
  EXPECT_THAT(t.OverlapCircleAll({0, 13.4f}, 0.5f), IsEmpty());
  InBattle<BattleCheats>().GM_ModifyCam(0);
  run.Play(2.1);
  EXPECT_TRUE(t.PointInView({0, 13.4f}));
  EXPECT_THAT(t.OverlapCircleAll({0, 13.4f}, 0.5f), ElementsAre(outside));
}
