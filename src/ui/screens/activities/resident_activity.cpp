// The resident activity, with a tab for each of its four tracks.
#include <set>

#include "data/activities/resident_awards.h"
#include "data/main/main_screen.h"
#include "data/player/red_dots.h"
#include "data/player/rewards.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/activity_tables.h"
#include "tables/task_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/screens/activities/activity_cells.h"
#include "ui/screens/offers/recharge_steps.h"
#include "ui/widgets/task_list.h"
#include "util/collections.h"
#include "util/table.h"
#include "util/text.h"

using Tab = ResidentActivityType;
using Utils::Table::Load;

struct DataUIResidentActivity {};
using ControllerUIResidentActivity = EmptyController<DataUIResidentActivity>;

class UIResidentActivity : public UIDisplay<DataUIResidentActivity> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickBtn(int32_t index);
  void OnCheckTips() { tips->SetActive(true); }
  void OnCloseTips() { tips->SetActive(false); }

  Ref<OSAListAdapter> itemlist;
  Ref<CountdownCommon> countdown;
  Ref<Label> hint;
  Ref<Object> tips;
  std::vector<Ref<ResidentActivityBtn>> btnObjList;  // by tab - 1
  DESCRIBE(itemlist, countdown, hint, tips, btnObjList)
  ACTIONS(OnClickBtn, OnCheckTips, OnCloseTips)

 private:
  void UpdateTab();
  void UpdateItemlist();
  void ListDays(const std::vector<Milestone>& ladder);
  void ListTasks();
  void ListAmounts(const std::vector<Milestone>& ladder);
  void OnClickSignInBtn(TaskLook day);
  void OnclickReceiveBtn(const DRTask* task);
  void OnClickRechargeBtn(const DRActivityRecharge* row);
  bool ClaimIfDue(int32_t id);
  Task<> Claim(int32_t id);

  Tab curtype = Tab::SignIn;
  bool isInit = true;  // no tab has been selected yet
};
SCREEN(UIResidentActivity);

namespace {

struct TabRow {
  Tab tab;
  RedDotType dot;
  const char* page;  // for analytics
  const char* hint;
  Task<bool> (ResidentAwards::*claim)(bool onlyGet, int32_t awardId);
};
constexpr TabRow kTabs[] = {
    {Tab::SignIn, RedDotType::ActivitySign, "1-28", "Activity_ResidentSignInHint",
     &ResidentAwards::RpcActivitySignIn},
    {Tab::Task, RedDotType::ActivityTask, "1-29", "Activity_ResidentTaskHint",
     &ResidentAwards::RpcActivityTask},
    {Tab::AcmuRecharge, RedDotType::ActivityRecharge, "1-30", "Activity_ResidentRechargeHint",
     &ResidentAwards::RpcActivityRecharge},
    {Tab::AcumuConsume, RedDotType::ActivityDiamondCost, "1-34", "Activity_ResidentSpendHint",
     &ResidentAwards::RpcActivityDiamondCost},
};

const TabRow& RowOf(Tab tab) { return *std::ranges::find(kTabs, tab, &TabRow::tab); }
ResidentAwards::Track TrackOf(Tab tab) { return Global<ResidentAwards>().TrackOf(tab); }

// Each group shows its first unclaimed task, and those that are done come first.
std::vector<Milestone> TasksToShow() {
  std::set<int32_t> groups;
  std::vector<Milestone> shown;
  for (const Milestone& task : TrackOf(Tab::Task).ladder)
    if (!task.claimed && groups.insert(Load<DRTask>(task.id)->Group).second) shown.push_back(task);
  Utils::Collections::StableSort(shown, &Milestone::State);
  return shown;
}

Tab FirstTab() {
  for (const TabRow& row : kTabs)
    if (CheckRedDot(row.dot)) return row.tab;
  for (const TabRow& row : kTabs)
    if (TrackOf(row.tab).open) return row.tab;
  return Tab::SignIn;
}

}  // namespace

void UIResidentActivity::OnInitDisplay() {
  OnClickBtn(int32_t(FirstTab()));
  auto& awards = Global<ResidentAwards>();
  awards.ActivitySignInAward.Changed.Add(this, &UIResidentActivity::UpdateTab);
  awards.ActivityTaskAward.Changed.Add(this, &UIResidentActivity::UpdateTab);
  awards.ActivityRechargeAward.Changed.Add(this, &UIResidentActivity::UpdateTab);
  awards.ActivityDiamondCostAward.Changed.Add(this, &UIResidentActivity::UpdateTab);
}

void UIResidentActivity::OnClickBtn(int32_t index) {
  if (!std::exchange(isInit, false) && Tab(index) == curtype) return;
  curtype = Tab(index);
  UpdateTab();
  itemlist->ScrollTo(0);
  SetText(hint, RowOf(curtype).hint);
  ChannelLogic::SendShuShuPageEvent(RowOf(curtype).page);
  for (auto& button : btnObjList)
    if (Tab(button->curindex) == curtype)
      button->Show();
    else
      button->Hide(int32_t(curtype));
}

// The tasks' tab is there until all of them are claimed.
void UIResidentActivity::UpdateTab() {
  const bool tasksLeft = !TasksToShow().empty();
  SetObjActive(btnObjList.at(size_t(Tab::Task) - 1), tasksLeft);
  if (curtype == Tab::Task && !tasksLeft) return OnClickBtn(int32_t(FirstTab()));
  UpdateItemlist();
  if (const int64_t end = TrackOf(curtype).end; Utils::TimeHelp::CurTime() < end)
    countdown->SetCountDown(end);
}

void UIResidentActivity::UpdateItemlist() {
  const auto track = TrackOf(curtype);
  if (!track.open && curtype != Tab::AcumuConsume) return itemlist->ClearItemsAndUpdate();
  if (curtype == Tab::SignIn) return ListDays(track.ladder);
  if (curtype == Tab::Task) return ListTasks();
  ListAmounts(track.ladder);
}

void UIResidentActivity::ListDays(const std::vector<Milestone>& ladder) {
  std::vector<TaskRowModel> days;
  for (const Milestone& day : ladder)
    days.push_back(
        {TaskLook::Of(day, Utils::Text::GetLanguageText("Activity_ResidentDays", int32_t(day.target))),
         {this, &UIResidentActivity::OnClickSignInBtn}});
  Utils::Collections::StableSort(days, [](const TaskRowModel& day) { return day.look.state; });
  itemlist->SetItems(std::move(days));
}

void UIResidentActivity::ListTasks() {
  std::vector<ActivityTaskPrefabModel> tasks;
  for (const Milestone& task : TasksToShow())
    tasks.push_back({&*Load<DRTask>(task.id), {this, &UIResidentActivity::OnclickReceiveBtn}});
  itemlist->SetItems(std::move(tasks));
}

void UIResidentActivity::ListAmounts(const std::vector<Milestone>& ladder) {
  std::vector<ActivityAcmuRechargeModel> steps;
  for (const Milestone& step : ladder)
    steps.push_back({&*Load<DRActivityRecharge>(step.id), {this, &UIResidentActivity::OnClickRechargeBtn}});
  itemlist->SetItems(std::move(steps));
}

void UIResidentActivity::OnClickSignInBtn(TaskLook day) {
  if (!ClaimIfDue(day.id) && day.state == ClaimState::Open) Utils::UI::OpenUITips("Tips_NoFinished", true);
}

void UIResidentActivity::OnclickReceiveBtn(const DRTask* task) {
  if (ClaimIfDue(task->Id) || Global<Rewards>().JustClosed()) return;
  Global<MainScreen>().UIMainSkip(task->Jump);
  CloseSelf();
}

void UIResidentActivity::OnClickRechargeBtn(const DRActivityRecharge* row) {
  if (ClaimIfDue(row->Id)) return;
  LeaveForShop(*this);
}

bool UIResidentActivity::ClaimIfDue(int32_t id) {
  const auto ladder = TrackOf(curtype).ladder;
  const auto step = std::ranges::find(ladder, id, &Milestone::id);
  if (step == ladder.end() || step->State() != ClaimState::Claimable) return false;
  Spawn(Claim(id));
  return true;
}

Task<> UIResidentActivity::Claim(int32_t id) {
  const TabRow tab = RowOf(curtype);
  const bool paid = co_await (Global<ResidentAwards>().*tab.claim)(false, id);
  if (!paid) co_return;
  UpdateRedHot(tab.dot);
  UpdateRedHot(RedDotType::ResidentActivity);
}
