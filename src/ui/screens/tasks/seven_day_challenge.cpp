// The seven-day challenge: a tab for each day with its tasks, the medal bar, and the time that is left.
#include "data/tasks/seven_day_challenge.h"

#include "activity.pb.h"
#include "data/main/main_screen.h"
#include "data/player/analytics_events.h"
#include "data/player/rewards.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/seven_day_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/screen.h"
#include "ui/screens/tasks/medals_info.h"
#include "ui/widgets/effects.h"
#include "ui/widgets/tabs.h"
#include "ui/widgets/task_list.h"
#include "util/collections.h"
#include "util/event_days.h"
#include "util/table.h"

struct DataUISevenDayChallenge {};
using ControllerUISevenDayChallenge = EmptyController<DataUISevenDayChallenge>;

class UISevenDayChallenge : public UIDisplay<DataUISevenDayChallenge> {
 public:
  void OnInitDisplay() override;
  void OnRenewed() override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<TaskList> challengelist;
  Ref<Tabs> togglelist;
  Ref<MedalsInfo> medalinfo;  // may be absent
  Ref<CountdownCommon> countdown;
  Ref<Label> tips;  // what the countdown leads to
  Ref<engine::Animated> madelani;
  DESCRIBE(challengelist, togglelist, medalinfo, countdown, tips, madelani)

 private:
  void ShowDays();
  void UpdateLock();
  void UpdateCountdown();
  void OnChangeValue(int32_t day);
  std::vector<TaskLook> DayRows() const;
  Task<bool> Claim(int32_t id);
  void Go(TaskLook task);
  Task<> PlayAnimation() { return PlayOnce(madelani, "01"); }

  int32_t curdays = 1;
};
SCREEN(UISevenDayChallenge);

namespace {

constexpr int32_t kDays = 7;

int64_t BeginTime() { return Global<SevenDayChallenge>().SevenDaysInfo->begin_time(); }
bool TasksAreOver() { return Utils::TimeHelp::CurTime() >= SevenDaysTaskEnd(BeginTime()); }

}  // namespace

void UISevenDayChallenge::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("1-23");
  ShowDays();
  if (medalinfo) medalinfo->UpdateSevenDays();
  Global<SevenDayChallenge>().SevenDaysInfo.Changed.Add(challengelist.Get(), &TaskList::Refresh);
}

void UISevenDayChallenge::ShowDays() {
  UpdateLock();
  UpdateCountdown();
}

void UISevenDayChallenge::OnRenewed() {
  if (Utils::TimeHelp::CurTime() < SevenDaysRewardEnd(BeginTime())) return ShowDays();
  Utils::UI::OpenUITips("Tips_ActivityEnd", true);
  CloseSelf();
}

void UISevenDayChallenge::UpdateLock() {
  const int64_t today = Utils::TimeHelp::DayNumber(BeginTime());
  std::vector<TabInfo> tabs;
  for (int32_t day = 1; day <= kDays; ++day)
    tabs.push_back({.id = day, .dots = {RedDotType::SevendaysChallenge}, .locked = day > today});
  togglelist->SetTabs(std::move(tabs), {this, &UISevenDayChallenge::OnChangeValue}, togglelist->Current());
  for (int32_t day = 1; day <= kDays; ++day) SetText(togglelist->Item(day)->title, "Social_DayNumber", day);
}

void UISevenDayChallenge::UpdateCountdown() {
  const int64_t end = TasksAreOver() ? SevenDaysRewardEnd(BeginTime()) : SevenDaysTaskEnd(BeginTime());
  const bool running = Utils::TimeHelp::CurTime() < end;
  SetObjActive(countdown, running);
  SetObjActive(tips, running);
  SetText(tips, TasksAreOver() ? "SevenDay_RewardTimeOut" : "SevenDay_TaskTimeOut");
  countdown->SetCountDown(end);
}

void UISevenDayChallenge::OnChangeValue(int32_t day) {
  curdays = day;
  challengelist->Init({.rows = [this] { return DayRows(); },
                       .claim = [this](int32_t id) { return Claim(id); },
                       .go = {this, &UISevenDayChallenge::Go}});
}

std::vector<TaskLook> UISevenDayChallenge::DayRows() const {
  const auto info = Global<SevenDayChallenge>().SevenDaysInfo.Get();
  std::vector<TaskLook> rows;
  for (const DRSevenDays* row : Utils::Table::Group(&DRSevenDays::Days, curdays))
    if (const auto* node = Find(info->tasks(), std::to_string(row->Id)))
      rows.push_back(TaskLook::Of(*node, *row));
  Utils::Collections::StableSort(rows, &TaskLook::id);
  return rows;
}

Task<bool> UISevenDayChallenge::Claim(int32_t id) {
  HeldRewards rewards = Global<Rewards>().Hold();
  const bool claimed = co_await Global<SevenDayChallenge>().RpcReceiveSevenDays(id);
  if (!claimed) co_return false;
  const int32_t medals = Global<SevenDayChallenge>().SevenDaysInfo->medal_num();
  ChannelLogic::SendShuShuEvent(
      "Seven_dayChallenge",
      {{"Seven_dayChallenge_day", std::to_string(Utils::Table::Load<DRSevenDays>(id)->Days)},
       {"Seven_dayChallenge_num", std::to_string(medals)}});
  Participate(Participation::SevenDays);
  Global<Rewards>().ShowUIAward(rewards.Take(), {this, &UISevenDayChallenge::PlayAnimation});
  if (medalinfo) medalinfo->UpdateSevenDays();
  UpdateRedHot(RedDotType::SevendaysChallenge);
  co_return true;
}

void UISevenDayChallenge::Go(TaskLook task) {
  if (TasksAreOver()) return Utils::UI::OpenUITips("Tips_ActivityEnd", true);
  CloseSelf();
  Global<MainScreen>().UIMainSkip(task.jump);
}
