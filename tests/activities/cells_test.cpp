// The ladder cell in its three looks.
#include "activities/activity_run.h"
#include "activity.pb.h"
#include "data/activities/resident_awards.h"
#include "data/offers/recharge_rewards.h"
#include "engine/assets/resources.h"
#include "ui/screens/activities/activity_cells.h"

namespace {

using testing::UnorderedElementsAreArray;

// Sets the player's progress once and compares the labels for four rows. Of $9.99, $5.98 are
// spent, so $4.01 are missing; the 500 diamonds are reached exactly, which is enough to claim.
TEST_F(ActivityScreens, ALadderCellSaysWhatIsMissing) {
  DRActivityRecharge dollars, diamonds;
  dollars.Type = 1;
  dollars.Recharge = 9.99f;
  diamonds.Type = 2;
  diamonds.Recharge = 500;
  DRCoiledRecharge expired, unsent;
  // Only group 1 gets a record below, with an end time that has come. Group 9 has none and must
  // still offer the way to the shop instead of counting as expired.
  expired.GroupSort = 1;
  unsent.GroupSort = 9;
  expired.Condition = unsent.Condition = 4.99f;
  Global<ResidentAwards>().ActivityRechargeAward.Change([](auto& award) { award.set_recharge(5.98); });
  Global<ResidentAwards>().ActivityDiamondCostAward.Change([](auto& award) { award.set_cost(500); });
  Global<RechargeRewards>().CoiledRechargeData.Change(
      [](auto& streak) { (*(*streak.mutable_list())[1].mutable_coiled())[0].set_end_time(kMidnight); });

  const struct {
    ActivityAcmuRechargeModel model;
    StringList texts;
  } cases[] = {
      {{.table = &dollars}, {"$9.99", "Spend $4.01 more", "Go"}},
      {{.table = &diamonds}, {"500", "Claim"}},
      {{.coiledTable = &expired}, {"$4.99", "Spend $4.99 more", "Expired"}},
      {{.coiledTable = &unsent}, {"$4.99", "Spend $4.99 more", "Go"}},
  };
  auto& files = App::State<engine::Resources>();
  Object& cell =
      files.Get(files.Find("ActivityAcmuRechargePrefab")).New(&App::State<engine::Scene>().interface());
  // One cell shows all the cases in turn, so SetModel also has to remove what the look before it
  // had filled in.
  for (const auto& [model, texts] : cases) {
    cell.Get<ActivityAcmuRechargePrefab>().SetModel(model);
    StringList shown;
    for (auto* label : cell.AllBelow<Label>(false))
      if (!label->text.empty()) shown.push_back(label->text);
    EXPECT_THAT(shown, UnorderedElementsAreArray(texts));
  }
}

}  // namespace
