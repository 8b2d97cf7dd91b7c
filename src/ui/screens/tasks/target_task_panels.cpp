/*
 * Fills the two panels of a target task page from TargetPages. Page type and tag group travel as
 * one sub-tab number, which RowsOf takes apart again, so the list can rebuild its rows from that
 * number alone. SetData of the task panel sets up countdown, sub-tabs and list for a page, while
 * Refresh redraws the rows and the gift button of the page already set.
 */
#include "ui/screens/tasks/target_task_panels.h"

#include "data/tasks/target_tasks.h"
#include "data/tasks/tasks.h"
#include "framework/enumerations/items.h"
#include "tables/hero_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "util/busy_scope.h"
#include "util/item_kind.h"

using Utils::Table::Load;

REGISTER(TargetTaskInfo);
REGISTER(TargetTaskMedalInfo);

namespace {

// The node's id must have a row in the task table, since the result is dereferenced without a
// test.
const DRTask& RowOf(const proto::task::TaskNode& node) { return *Load<DRTask>(engine::ParseOr0(node.id())); }

// One for each tag group of the page, in ascending order.
std::vector<TabInfo> SubTabsOf(int32_t type) {
  // The first name seen for a group is kept: nodes of groups 2, 1, 2 give two tabs, 1 and then 2.
  std::map<int32_t, std::string> names;
  for (const auto& node : Global<TargetPages>().Nodes(type))
    names.try_emplace(RowOf(node).TagGroup, RowOf(node).GroupName);
  std::vector<TabInfo> tabs;
  for (const auto& [group, name] : names)
    tabs.push_back({TargetSubTab(type, group), name, {RedDotType::TargetTask}});
  return tabs;
}

std::vector<TaskLook> RowsOf(int32_t subTab) {
  std::vector<TaskLook> rows;
  // The quotient is the page and the remainder the group, which holds only while each group number
  // is below kTagGroupsPerPage.
  for (const auto& node : Global<TargetPages>().Nodes(subTab / kTagGroupsPerPage, subTab % kTagGroupsPerPage))
    rows.push_back(TaskLook::Of(node, RowOf(node)));
  return rows;
}

}  // namespace

Row<DRRole> HeroInLastBox(int32_t page) {
  const std::vector<Milestone> ladder = Global<TargetPages>().Ladder(page);
  Row<DRRole> hero;
  if (ladder.empty()) return hero;
  // The loop runs to the end, so of several heroes in the box the last one counts.
  for (const auto& [id, count] : ladder.back().rewards)
    if (Utils::Game::GetItemType(id) == Const::TableDefine::TableType::Role) hero = Load<DRRole>(id);
  return hero;
}

void TargetTaskInfo::SetData(int32_t type, Action<> onEnded) {
  curtype = type;
  on_ended_ = std::move(onEnded);
  const auto* page = Global<TargetPages>().Page(type);
  // An end of 0, or one already reached, gives no countdown.
  const bool timed = page && Utils::TimeHelp::CurTime() < page->end();
  SetObjActive(timeObj, timed);
  // Stopped in either case, so that the countdown of the previous page cannot run on under a page
  // without one.
  countdown->Stop();
  if (timed) countdown->SetCountDown(page->end(), {this, &TargetTaskInfo::OnTimeUp});

  std::vector<TabInfo> subTabs = SubTabsOf(type);
  SetObjActive(toggleList, subTabs.size() >= 2);
  // A page without nodes has no sub-tab to select, so the list is pointed at group 0 by hand;
  // otherwise it would keep the rows of the previous page.
  if (subTabs.empty()) OnToggle(TargetSubTab(type, 0));
  toggleList->SetTabs(std::move(subTabs), {this, &TargetTaskInfo::OnToggle});
  Refresh();
}

void TargetTaskInfo::Refresh() {
  SetObjActive(guidAward, Global<TargetPages>().HasGift(curtype));
  itemlist->Refresh();
}

// Rows keep the order of their chains, so that a claimed task's successor appears in its place.
void TargetTaskInfo::OnToggle(int32_t subTab) {
  itemlist->Init({.rows = [subTab] { return RowsOf(subTab); },
                  .claim = [](int32_t id) { return Global<Tasks>().PrcReceiveTask(id); },
                  .claimed = {this, &TargetTaskInfo::OnClaimed},
                  .sorted = false});
}

void TargetTaskInfo::OnClaimed(TaskLook task) {
  ReportTaskClaim(*Load<DRTask>(task.id));
  Spawn(PlayOnce(claimEffect));
  UpdateRedHot(RedDotType::TargetTask);
}

void TargetTaskInfo::OnTimeUp() {
  SetObjActive(timeObj, false);
  Action{on_ended_}();  // may replace itself
}

Task<> TargetTaskInfo::OnGuildReceive() {
  // A second tap during the request ends here, as BusyScope holds busy_ until the coroutine is
  // done.
  if (busy_ || !Global<TargetPages>().HasGift(curtype)) co_return;
  const BusyScope busy(busy_);
  co_await Global<TargetPages>().ReqTaragetTaskGuildAward();
}

void TargetTaskMedalInfo::SetData(int32_t type) {
  UpdateTargetTask(type);
  const auto hero = HeroInLastBox(type);
  SetObjActive(banner, !hero);
  SetObjActive(rarityObj, bool(hero));
  SetObjActive(roleskill, bool(hero));
  SetObjActive(Role, bool(hero));
  // Cleared before the early return, so that a page without a hero does not keep the portrait of
  // the last one.
  root->Clear();
  if (!hero) return;
  Role->Setup(hero);
  roleskill->SetData(hero);
  rarityObj->SetData(hero->Rank, hero->IsSpecial);
  Spawn(root->LoadRolePortraitASync(hero));
}
