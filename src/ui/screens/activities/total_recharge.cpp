// The cumulative recharge: rewards for the dollars paid while the activity runs.
#include "data/activities/activities.h"
#include "data/activities/activity_claims.h"
#include "data/main/main_screen.h"
#include "platform/store_products.h"
#include "tables/activity_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/screen.h"
#include "ui/screens/offers/recharge_steps.h"
#include "ui/widgets/task_list.h"
#include "util/text.h"

// A task cell that is also dimmed once it is claimed.
class TotalRechargeItem : public TaskRow {
 public:
  void UpdateViews() override;

  Ref<Object> claimedMask;
  DESCRIBE_MORE(TaskRow, claimedMask)
};
REGISTER(TotalRechargeItem);

struct DataUITotalRecharge {};
using ControllerUITotalRecharge = EmptyController<DataUITotalRecharge>;

class UITotalRecharge : public UIDisplay<DataUITotalRecharge> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override;
  void OnRenewed() override { RefreshView(); }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<TaskList> itemlist;
  Ref<CountdownCommon> countdown;
  DESCRIBE(itemlist, countdown)

 private:
  std::vector<TaskLook> Steps() const;

  OpenActivity activity_;
};
SCREEN(UITotalRecharge);

void TotalRechargeItem::UpdateViews() {
  TaskRow::UpdateViews();
  SetObjActive(claimedMask, data->look.state == ClaimState::Claimed);
}

void UITotalRecharge::OnInitDisplay() {
  const auto claim = [this](int32_t id) {
    return Global<ActivityClaims>().RepReceiveActivityRechargeAward(activity_.id, id);
  };
  const auto go = [this](TaskLook) { LeaveForShop(*this); };
  itemlist->Init({.rows = [this] { return Steps(); }, .claim = claim, .go = {this, go}});
  Global<ActivityClaims>().ActivityRechargeInfo.Changed.Add(itemlist.Get(), &TaskList::Refresh);
}

void UITotalRecharge::OnRefreshView(const std::any&) {
  activity_ = Global<Activities>().Open(Const::TableDefine::FestivalActivityType::NewCumulativeRecharge);
  countdown->SetCountDown(activity_.end);
  itemlist->Refresh();
}

std::vector<TaskLook> UITotalRecharge::Steps() const {
  std::vector<TaskLook> steps;
  if (!activity_.row) return steps;
  for (const Milestone& step : Global<ActivityClaims>().RechargeLadder(*activity_.row)) {
    const std::string goal = Utils::Game::MoneyText(step.target);
    steps.push_back(TaskLook::Of(step, Utils::Text::GetLanguageText("Need_Recharge_Amount", goal)));
    steps.back().goal = Utils::Game::ParaeCurrencyPrice(goal);
    steps.back().value = Utils::Game::ParaeCurrencyPrice(Utils::Game::MoneyText(step.progress));
    steps.back().jump = kJumpToShop;
  }
  return steps;
}
