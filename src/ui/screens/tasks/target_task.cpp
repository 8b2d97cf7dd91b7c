// The screen of the target tasks. It shows only pages with something left, and closes when there is none.
#include "data/heroes/heroes.h"
#include "data/player/functions.h"
#include "data/tasks/target_tasks.h"
#include "data/tasks/tasks.h"
#include "tables/hero_tables.h"
#include "task.pb.h"
#include "ui/screens/tasks/target_task_panels.h"

// Shows one page of target tasks at a time, chosen by the tabs, and hands its type to the medal
// bar and the task panel. A change of the task data and the end of a page's countdown both lead to
// PageVisable, which works out anew which pages are wanted and then closes the screen, rebuilds
// the tabs or hides some of them. Tabs and texts come from kPages, so a page type needs a row
// there before it can be shown.
struct DataUITargetTask {};
using ControllerUITargetTask = EmptyController<DataUITargetTask>;

class UITargetTask : public UIDisplay<DataUITargetTask> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Label> title, tipsLabel;
  Ref<TargetTaskInfo> taskinfo;
  Ref<TargetTaskMedalInfo> medalInfo;
  Ref<Tabs> toggleList;
  DESCRIBE(title, tipsLabel, taskinfo, medalInfo, toggleList)

 private:
  void RefreshPage(int32_t type);
  void ShowTips();
  void PageVisable();
};
SCREEN(UITargetTask);

namespace {

using Const::TableDefine::TaskType;

struct PageText {
  TaskType type;
  const char *title, *tips;
};
constexpr PageText kPages[] = {
    {TaskType::RoleTask, "TargetTask_RoleTask", "TargetTask_RoleTaskdesc"},
    {TaskType::LevelTask, "TargetTask_LevelTask", "TargetTask_LevelTaskdesc"},
    {TaskType::SroleTask, "TargetTask_SPRoleTask", "TargetTask_SPRoleTaskdesc"},
};

bool IsWanted(int32_t type) {
  return Global<TargetPages>().IsRunning(type) && Global<TargetPages>().HasSomethingLeft(type);
}

std::vector<TabInfo> WantedPages() {
  std::vector<TabInfo> pages;
  for (const PageText& page : kPages)
    if (IsWanted(int32_t(page.type)))
      pages.push_back({int32_t(page.type), page.title, {RedDotType::TargetTask}});
  return pages;
}

}  // namespace

void UITargetTask::OnInitDisplay() {
  Global<Tasks>().TaskInfo.Changed.Add(Owner(*this), [this](auto&) {
    taskinfo->Refresh();
    ShowTips();
    PageVisable();
  });
  toggleList->SetTabs(WantedPages(), {this, &UITargetTask::RefreshPage});
  // Without a wanted page there is no tab to select, so this call is what closes the screen then.
  PageVisable();
}

void UITargetTask::RefreshPage(int32_t type) {
  // The result is used unchecked because type comes from a tab, and each tab is built from a row
  // of kPages.
  SetText(title, std::ranges::find(kPages, TaskType(type), &PageText::type)->title);
  ShowTips();
  medalInfo->SetData(type);
  taskinfo->SetData(type, {this, &UITargetTask::PageVisable});
  PageVisable();
}

void UITargetTask::ShowTips() {
  const auto page = std::ranges::find(kPages, TaskType(toggleList->Current()), &PageText::type);
  if (page == std::end(kPages)) return;  // none is left
  const auto hero = HeroInLastBox(toggleList->Current());
  // Without a hero the && stops before hero->Id is read, and the page keeps its own text.
  const bool owned = hero && Global<Heroes>().GetRole(hero->Id);
  SetText(tipsLabel, owned ? "TargetTask_HeroOwned" : page->tips);
}

// A page that is completed loses its tab but stays in view; one that has ended gives way to another.
void UITargetTask::PageVisable() {
  // Say two pages have tabs. When the one out of view is completed, one page is wanted and it is
  // the current one, so the tab bar hides. When the one in view is completed, one is wanted as
  // well, but the bar stays, as it is the way to the other page.
  const std::vector<TabInfo> wanted = WantedPages();
  if (wanted.empty()) {
    CloseSelf();
    return Global<Functions>().RefreshFuncUnlock.Raise(Functions::Function::LevelTask, 1);
  }
  if (!Global<TargetPages>().IsRunning(toggleList->Current()))
    return toggleList->SetTabs(wanted, {this, &UITargetTask::RefreshPage});
  // Only tabs that exist are switched on or off; a page that had no tab when they were last set
  // does not get one here.
  for (const PageText& page : kPages)
    if (TabItem* tab = toggleList->Item(int32_t(page.type)))
      tab->object().SetActive(IsWanted(int32_t(page.type)));
  // The tab of the only page would look like a button that does nothing.
  SetObjActive(toggleList, wanted.size() > 1 || !IsWanted(toggleList->Current()));
}
