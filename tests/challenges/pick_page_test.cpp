#include "battle/ui/hud_run.h"
#include "data/player/local_save.h"
#include "tables/skill_tables.h"

namespace {

constexpr int32_t kGoldMine = 2101;

struct PickTwo : testing::Test {
  HudRun run;
  void Open() {
    run.Open({.level = kGoldMine, .heroes = {kFireBird, kIceDragon, kThunderStrike}, .waves = false});
    run.Play(1);
  }
};

TEST_F(PickTwo, FiveTurnsGiveTenCardsAndFiveRefreshes) {
  Open();
  const size_t before = run.Taken();
  EXPECT_TRUE(Global<LocalSave>()->fightData.IsIn4_2SkillPage);
  for (const size_t place : {0, 1, 2}) run.Pick(place);
  EXPECT_EQ(run.PickPage().SkillChooseCountText->text, "(2/2)");
  run.Picture("pick_two");
  for (int i = 0; i < 6; ++i) run.Tap("OnClickRefesh");
  EXPECT_EQ(run.PickPage().RefreshCountText->text, "(5/5)");
  run.Pick(0);
  run.Tap("OnClickYes");
  EXPECT_EQ(run.Taken(), before) << "one card is not enough";
  run.Pick(0);
  run.PickAll();
  EXPECT_EQ(run.Taken(), before + 10);
  EXPECT_FALSE(run.Choosing());
  EXPECT_FALSE(Global<LocalSave>()->fightData.IsIn4_2SkillPage);
}

TEST(ContinuedPickTwo, ShowsTheSameCardsInTheSameTurn) {
  DataFolder device;
  IntList offer;
  size_t taken = 0;
  {
    HudRun run(device.path);
    run.Open({.level = kGoldMine, .heroes = {kFireBird, kIceDragon}, .waves = false});
    run.Play(1);
    run.Pick(0);
    run.Pick(1);
    run.Tap("OnClickYes", 1);
    run.Tap("OnClickRefesh");
    offer = run.Offer();
    taken = run.Taken();
  }
  HudRun run(device.path);
  run.Continue({.waves = false, .screen = true});
  run.Play(1);
  EXPECT_EQ(run.Offer(), offer);
  EXPECT_EQ(run.PickPage().RefreshCountText->text, "(1/5)");
  run.PickAll();
  EXPECT_EQ(run.Taken(), taken + 8) << "four turns are left";
}

TEST_F(PickTwo, ASecondConfirmationTakesNothing) {
  Open();
  const size_t before = run.Taken();
  run.Pick(0);
  run.Pick(1);
  run.PickPage().OnClickYes();
  run.PickPage().OnClickYes();
  EXPECT_EQ(run.Taken(), before + 2);
}

TEST_F(PickTwo, TheLastCardIsTakenAloneAndThePageCloses) {
  bool kept = false;
  for (const DRSkill& card : Utils::Table::LoadAll<DRSkill>()) {
    if (card.PreSkillId.empty() && card.roleid == kFireBird) continue;
    if (!kept && card.roleid == kFireBird && card.PreSkillId.size() == 1 && card.UnlockLevel <= 1) {
      kept = true;
      run.Edit<DRSkill>(card.Id).MaxTimes = 1;
    } else {
      run.Edit<DRSkill>(card.Id).UnlockLevel = 999;
    }
  }
  Open();
  const size_t before = run.Taken();
  EXPECT_EQ(run.PickPage().SkillChooseCountText->text, "(0/1)");
  run.PickAll();
  EXPECT_EQ(run.Taken(), before + 1);
  EXPECT_FALSE(run.Choosing());
}

}  // namespace
