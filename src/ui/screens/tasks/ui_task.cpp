// The task screen: tabs for the daily sign-in, daily tasks, weekly tasks and achievements.
#include "data/main/main_screen.h"
#include "data/player/functions.h"
#include "data/tasks/sign_ins.h"
#include "data/tasks/tasks.h"
#include "engine/render/skeleton.h"
#include "framework/enumerations/items.h"
#include "platform/analytics.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "ui/framework/countdown_common.h"
#include "ui/screens/common/award_animation.h"
#include "ui/screens/tasks/achievement_level.h"
#include "ui/screens/tasks/sign_in_translate.h"
#include "ui/widgets/effects.h"
#include "ui/widgets/tabs.h"
#include "ui/widgets/task_list.h"
#include "user.pb.h"
#include "util/item_kind.h"

using Utils::Table::Load;

// Runs the task screen around its current tab: OnClcikBtn sets up what depends on the choice of
// tab, and Redraw renews only the content. Changes of TaskInfo and of SignInAward both arrive at
// Redraw, so the handlers of a claim need not redraw. Daily tasks, weekly tasks and achievements
// share one list, whose rows are read from Tasks by tab number, while the sign-in tab leaves its
// drawing to SignInTranslate. ShowTabs builds the tabs at the start and again when the sign-in has
// been unlocked or locked since.
struct DataUITask {};
using ControllerUITask = EmptyController<DataUITask>;

class UITask : public UIDisplay<DataUITask> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickCloseBtn();
  void OnClickOpenDesc() { SetObjActive(achlvdesc, true); }
  void OnClickCloseDesc() { SetObjActive(achlvdesc, false); }

  Ref<Tabs> tabs;
  Ref<Label> title;
  Ref<CountdownCommon> countdown;
  Ref<Image> bgImg;
  std::vector<Sprite> bgSprite;  // behind the medals; behind the achievement level
  Ref<TaskList> tasklist;
  Ref<MedalsInfo> medalinfo;
  Ref<AchievementLevel> achiLevel;
  Ref<Object> achlvdesc;  // explains the video bonus
  Ref<SignInTranslate> signInData;
  Ref<engine::Skeleton> madelani, achani;  // played on a claim
  DESCRIBE(tabs, title, countdown, bgImg, bgSprite, tasklist, medalinfo, achiLevel, achlvdesc, signInData,
           madelani, achani)
  ACTIONS(OnClickCloseBtn, OnClickOpenDesc, OnClickCloseDesc)

 private:
  void OnRenewed() override;
  void ShowTabs();
  void OnClcikBtn(int32_t tab);
  void Redraw();
  void NewUpdatePage(const proto::task::RetOnekeyGetTask& answer);
  void OnClaimed(TaskLook task);
  void GoTo(TaskLook task);

  bool hasSignIn_ = false;
};
SCREEN(UITask);

namespace {

// The tabs of tasks have the number of their kind.
enum Tab { kSignIn, kDaily, kWeekly, kAchievements };

struct TabRow {
  const char *title, *caption;
  const char* page;  // for analytics
  CountdownCommon::Mode reset;
  const char* countdown = "Task_ResetsIn";
};
// Indexed by Tab, so the rows must keep the order of the enum: kTabs[2] is the weekly one. A row
// that names no countdown text gets the default of TabRow.
constexpr TabRow kTabs[] = {
    {"DailyReward", "Function_16", "1-17", CountdownCommon::Mode::Day, "Task_NextReward"},
    {"Task_DailyTitle", "Text_DailyTask", "1-14", CountdownCommon::Mode::Day},
    {"Task_WeeklyTitle", "Text_WeeklyTask", "1-15", CountdownCommon::Mode::Week},
    {"Text_AchievementTask", "Text_AchievementTask", "1-16", CountdownCommon::Mode::Off},
};

// The first tab with something to claim.
int32_t InitType(bool hasSignIn) {
  if (hasSignIn && Global<SignIns>().IsSignIn()) return kSignIn;
  // Tried in tab order, so daily tasks win over achievements when both have something to claim. If
  // nothing waits, the daily tab opens, which is in the list even without the sign-in.
  for (int32_t tab : {kDaily, kWeekly, kAchievements})
    if (Global<Tasks>().IsReceiveTask(Tasks::Kind(tab))) return tab;
  return kDaily;
}

std::vector<TaskLook> RowsOf(int32_t tab) {
  std::vector<TaskLook> rows;
  // A node whose id has no row in the task table is left out of the list.
  for (const auto& node : Global<Tasks>().Nodes(Tasks::Kind(tab)))
    if (const auto task = Load<DRTask>(engine::ParseOr0(node.id()))) {
      rows.push_back(TaskLook::Of(node, *task));
      if (tab != kAchievements) rows.back().award = {};  // their medals lead to the chests above
    }
  return rows;
}

// Rewards of other types are dropped, so the list can be empty for a task that does have an award.
// The node must have a row in the task table, as there is no test for it here.
IntList ItemRewardsOf(const proto::task::TaskNode& node) {
  IntList items;
  for (const auto& [id, count] : Load<DRTask>(engine::ParseOr0(node.id()))->Award)
    if (Utils::Game::GetItemType(id) == Const::TableDefine::TableType::Item) items.push_back(id);
  return items;
}

bool HasSignIn() { return Global<Functions>().FuncUnLock(Functions::Function::DailySignIn); }

}  // namespace

void UITask::OnInitDisplay() {
  ShowTabs();
  Global<Tasks>().UpdateNewTaskInfo.Add(this, &UITask::NewUpdatePage);
  Global<Tasks>().TaskInfo.Changed.Add(Owner(*this), [this](auto&) { Redraw(); });
  Global<SignIns>().SignInAward.Changed.Add(Owner(*this), [this](auto&) { Redraw(); });
}

void UITask::OnRenewed() {
  // Building the tabs also chooses the opening tab anew, so it is done only when the sign-in's
  // state differs from the one drawn; otherwise each renewal could take the player off the chosen
  // tab.
  if (HasSignIn() != hasSignIn_) ShowTabs();
}

void UITask::ShowTabs() {
  hasSignIn_ = HasSignIn();
  std::vector<TabInfo> all;
  if (hasSignIn_) all.push_back({kSignIn, kTabs[kSignIn].caption, {RedDotType::SignIn}});
  for (int32_t tab : {kDaily, kWeekly, kAchievements})
    all.push_back({tab, kTabs[tab].caption, {RedDotType::Task}});
  tabs->SetTabs(std::move(all), {this, &UITask::OnClcikBtn}, InitType(hasSignIn_));
}

void UITask::OnClcikBtn(int32_t tab) {
  ChannelLogic::SendShuShuPageEvent(kTabs[tab].page);
  SetText(title, kTabs[tab].title);
  // Each part is set for each tab, because all tabs share these objects: tab 0 shows signInData
  // alone of the four, tab 2 the list with medalinfo, tab 3 the list with achiLevel.
  SetObjActive(signInData, tab == kSignIn);
  SetObjActive(tasklist, tab != kSignIn);
  SetObjActive(medalinfo, tab == kDaily || tab == kWeekly);
  SetObjActive(achiLevel, tab == kAchievements);
  // bgSprite needs two entries; the sign-in tab uses the first one as well.
  SetPicture(*bgImg, bgSprite, tab == kAchievements ? 1 : 0);
  // Mode and title are set before the countdown is asked whether it runs and is updated by hand,
  // so that both calls work with the values of the new tab.
  countdown->mode = kTabs[tab].reset;
  countdown->title = kTabs[tab].countdown;
  SetObjActive(countdown, countdown->Running());
  countdown->OnUpdate1S(0);

  if (tab == kDaily || tab == kWeekly) medalinfo->UpdateNum(tab);
  // The rows are given as a function, so a refresh reads the current tasks instead of a stored
  // list. It outlives this call and therefore captures tab by value.
  tasklist->Init({.rows = [tab] { return RowsOf(tab); },
                  .claim = [](int32_t id) { return Global<Tasks>().RpcReceiveTask(id); },
                  .claimed = {this, &UITask::OnClaimed},
                  .go = {this, &UITask::GoTo}});
  // Redraw goes by tabs->Current(), so the new tab must already be the current one when this
  // callback runs.
  Redraw();
}

void UITask::Redraw() {
  if (tabs->Current() == kSignIn) {
    // Overrides the visibility that OnClcikBtn has set, and is worked out again when SignInAward
    // changes, so the countdown appears once the claim has gone through.
    SetObjActive(countdown, !Global<SignIns>().DueDay());  // the next reward comes after today's
    return signInData->InitInfo();
  }
  if (tabs->Current() == kAchievements) achiLevel->SetData();
  tasklist->Refresh();
}

// On the achievements tab the award window shows the items of the answer's first node only;
// without nodes or items, neither window nor effect appears. The other tabs just play the medal
// effect.
void UITask::NewUpdatePage(const proto::task::RetOnekeyGetTask& answer) {
  if (tabs->Current() != kAchievements) return Spawn(PlayOnce(madelani, "01"));
  const IntList items = answer.nodes().empty() ? IntList() : ItemRewardsOf(answer.nodes(0));
  if (items.empty()) return;
  Utils::UI::OpenUIAwardAnimation(items);
  Spawn(PlayOnce(achani, "01"));
}

// Only reports the claim; the rows follow when TaskInfo changes.
void UITask::OnClaimed(TaskLook task) {
  ReportTaskClaim(*Load<DRTask>(task.id));
  ReportTaskParticipation();
}

// The task is a copy, so its jump can still be read after CloseSelf, whatever happens to the row
// it came from.
void UITask::GoTo(TaskLook task) {
  CloseSelf();
  Global<MainScreen>().UIMainSkip(task.jump);
}

// Closing the sign-in tab claims today's reward.
void UITask::OnClickCloseBtn() {
  // Has to come before CloseSelf, as signInData is part of this screen. The claim itself is a free
  // task and goes on afterwards. A tap on the background closes the screen without claiming.
  if (tabs->Current() == kSignIn) signInData->ReceiveDueAward();
  CloseSelf();
}
