// Rules that many tables share, and the constants that are worked out.
#include "tables/patterns.h"

#include <gtest/gtest.h>

#include "engine/services/data_table.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "framework/paths.h"
#include "tables/constant_tables.h"
#include "tables/idle_reward_tables.h"
#include "tables/parts.h"
#include "tables/ruins_mode_tables.h"
#include "tables/tower_tables.h"

using namespace engine;

TEST(TablePatterns, LaddersAddUp) {
  std::vector<DRExplorePass> rows(3);
  rows[0].Exp = 100, rows[1].Exp = 150, rows[2].Exp = 200;
  const struct {
    int64_t points;
    Climbed to;
  } cases[] = {{0, {0, 0, 100}}, {100, {1, 0, 150}}, {260, {2, 10, 200}}, {500, {3, 50, 0}}};
  for (auto& c : cases) {
    Climbed to = Climb(rows, c.points, &DRExplorePass::Exp);
    EXPECT_TRUE(to.rows == c.to.rows && to.rest == c.to.rest && to.next == c.to.next) << c.points;
  }
}

TEST(TablePatterns, RangesHoldTheirEnds) {
  std::vector<DRPatrol> rows(2);
  rows[0].CurrentLevel = {1, 10}, rows[1].CurrentLevel = {10, 20};
  EXPECT_EQ(InRange(rows, &DRPatrol::CurrentLevel, 10), &rows[0]);
  EXPECT_EQ(InRange(rows, &DRPatrol::CurrentLevel, 10, UpTo::Excluded), &rows[1]);
  EXPECT_EQ(InRange(std::vector<const DRPatrol*>{&rows[1]}, &DRPatrol::CurrentLevel, 21), nullptr);
}

TEST(TablePatterns, PicksFollowTheWeights) {
  Random random{7};
  std::vector<WeightedItem> items = {{1, 1, 30}, {2, 1, 0}, {3, 1, 10}};
  int counts[4] = {};
  for (int i = 0; i < 4000; ++i) ++counts[PickByWeight(random, items, &WeightedItem::Weight)->Item];
  EXPECT_NEAR(counts[1], 3000, 150);
  EXPECT_EQ(counts[2], 0);
  items.resize(2);
  items[0].Weight = 0;
  EXPECT_EQ(PickByWeight(random, items, &WeightedItem::Weight), nullptr);
}

TEST(TablePatterns, ValuesGrowAndEnemiesAreRaised) {
  EXPECT_EQ(AtLevel(100, 12, 5), 148);
  EXPECT_EQ(AtLevel(10.0f, 0.7f, 11), 17);
  EXPECT_EQ(AtLevel(2'000'000'000, 2'000'000'000, 3), 2147483647);

  DRChallengeData floor;
  floor.AddHp = 50;
  floor.LevelAddHp = 10;
  floor.WavesUp = {100, 20};
  EXPECT_EQ(RaiseOf(floor, 3).Hp(1000), 2460);
  DRExploreLevel cell;
  cell.AddAtk = 0.5;
  cell.LevelAddAtk = 0.25;
  EXPECT_EQ(RaiseOf(cell, 2).Atk(1000), 2250);
}

TEST(Constants, ComeFromTheTable) {
  App app;
  App::State<TableOf<DRConst>>().Load("\t20\tspeed\t2.9\n\t21\t\t-2.9\n");
  EXPECT_EQ(Const::GetTableConst(Const::TableDefine::ConstType::BattleNormalSpeed), 2);
  EXPECT_EQ(Const::GetTableFloatConst(20), 2.9f);
  EXPECT_EQ(Const::GetTableConst(21), -2);
  EXPECT_EQ(Const::GetTableConst(22), 0);
}

TEST(Constants, ScreensLieInFoldersOfTheirName) {
  const std::pair<const char*, const char*> cases[] = {
      {"UISetup", "UISetup/UISetup"},
      {"UIMainPage", "UIMain/Page/"},
      {"UIPetChipSet", "UIPetDetail/UIPetChipSet"},
      {"UIGuildBossReward", "UIGuildBoss/UIGuildBossReward/UIGuildBossReward"},
      {"UIAct_NewActivityShop", "UINewActivity/NewActivityShop.prefab"},
  };
  for (auto [screen, path] : cases)
    EXPECT_EQ(Const::Path::PrefabUI(screen), std::string(Const::Path::UIRoot) + path);
  EXPECT_EQ(NameOf(Const::LocalSettingKey::HotLaunch), "HotLaunch");
}
