// The page of rewards for the money that the player has spent during an activity.
#include "activity.pb.h"
#include "data/activities/activity_claims.h"
#include "platform/store_products.h"
#include "tables/activity_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/screens/activities/festival_activity_base.h"

// Marks the place of one step on the page.
class RechargePrefabPosition : public ComponentBase {
 public:
  // Position in the ladder of steps, counted from 0.
  int32_t index = 0;
  DESCRIBE(index)
};
REGISTER(RechargePrefabPosition);

// One step of the ladder: its amount, one reward and a claim button. It keeps a copy of the step,
// which is as fresh as the last SetData.
class ActivityRechargePrefab : public GameComponent {
 public:
  void SetData(Milestone step, Row<DRActivityList> activity);
  Task<> OnClickReceiveBtn();

  Ref<Label> amount;
  Ref<ItemCommonPrefab> item;
  Ref<Object> btn;
  DESCRIBE(amount, item, btn)
  ACTIONS(OnClickReceiveBtn)

 private:
  Milestone step_;
  Row<DRActivityList> activityTable{};
};
REGISTER(ActivityRechargePrefab);

// Puts a cell on each marked place that has a step. InitPage creates the cells once; after that,
// Show and each change of ActivityRechargeInfo feed them the current ladder.
class ActivityCumuRecharge : public FestivalActivityBase {
 public:
  void Show() override;

  Ref<Label> totalAmount;
  Ref<Object> Root;
  Prefab prefab;
  DESCRIBE_MORE(FestivalActivityBase, totalAmount, Root, prefab)

 private:
  void InitPage() override;
  void UpdateSteps();

  std::map<size_t, Ref<ActivityRechargePrefab>> prefablist;  // by position in the ladder
};
REGISTER(ActivityCumuRecharge);

void ActivityRechargePrefab::SetData(Milestone step, Row<DRActivityList> activity) {
  step_ = std::move(step);
  activityTable = activity;
  const bool claimable = step_.State() == ClaimState::Claimable;
  // Only the last reward is shown. A step without rewards leaves the item as it was.
  if (!step_.rewards.empty()) item->RefreshData(step_.rewards.Last().first, step_.rewards.Last().second);
  item->IsReceive(claimable, step_.claimed);
  SetTextEx(amount, Utils::Game::MoneyText(step_.target));
  SetObjActive(btn, claimable);
}

Task<> ActivityRechargePrefab::OnClickReceiveBtn() {
  // Tested again because a tap can come when the step is not claimable. The claim does not touch
  // the cell; UpdateSteps does that when the recharge info changes.
  if (step_.State() != ClaimState::Claimable) co_return;
  co_await Global<ActivityClaims>().RepReceiveActivityRechargeAward(activityTable->Id, step_.id);
}

void ActivityCumuRecharge::InitPage() {
  const size_t steps = Global<ActivityClaims>().RechargeLadder(*activityTable).size();
  for (auto* slot : Root->AllBelow<RechargePrefabPosition>(true)) {
    const auto index = size_t(slot->index);
    // With 5 steps, places 0 to 4 get a cell and a place marked 5 stays empty. If two places share
    // an index, the first one found gets the cell. A negative index becomes huge in the cast and
    // fails the test.
    if (index < steps && !prefablist.contains(index))
      prefablist[index] = prefab.New(&slot->object()).Get<ActivityRechargePrefab>();
  }
  Global<ActivityClaims>().ActivityRechargeInfo.Changed.Add(this, &ActivityCumuRecharge::UpdateSteps);
}

void ActivityCumuRecharge::Show() {
  FestivalActivityBase::Show();
  // No cell means that the ladder was empty or that no place matched a step, so the page hides
  // itself.
  if (prefablist.empty()) return Hide();
  UpdateSteps();
}

void ActivityCumuRecharge::UpdateSteps() {
  const auto ladder = Global<ActivityClaims>().RechargeLadder(*activityTable);
  // front() below needs at least one step.
  if (ladder.empty()) return;
  SetTextEx(totalAmount, Utils::Game::MoneyText(ladder.front().progress));
  // Each index was checked against the ladder in InitPage, so the ladder must not get shorter
  // while the page exists.
  for (const auto& [index, cell] : prefablist) cell->SetData(ladder.at(index), activityTable);
  UpdateActivityRedDot(activityTable->ActivityType);
}
