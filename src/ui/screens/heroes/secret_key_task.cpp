/*
 * Shows one group of tasks in a TaskList and follows up each claim with a red dot update and
 * analytics. CpnAwake gives the list its callbacks: Rows collects what it shows, and OnClaimed
 * runs for a claimed task. Both read activityTable, where null means the key tasks and a row means
 * the group of that activity. SetActivityTable must therefore store the row before Show refreshes
 * the list.
 */
#include "ui/screens/heroes/secret_key_task.h"

#include "data/activities/activities.h"
#include "data/player/red_dots.h"
#include "data/tasks/tasks.h"
#include "engine/core/text.h"
#include "platform/analytics.h"
#include "protocol/messages.h"
#include "tables/activity_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "util/text.h"

using Utils::Table::Load;

REGISTER(SecretKeyTask);

namespace {

constexpr auto kKeyTasks = int32_t(Const::TableDefine::TaskType::SecretKeyTask);
constexpr int32_t kDrawTasksActivity = 7;  // DRActivityList::Type

}  // namespace

void SecretKeyTask::CpnAwake() {
  itemlist->Init({.rows = [this] { return Rows(); },
                  .claim = [](int32_t id) { return Global<Tasks>().PrcReceiveTask(id); },
                  .claimed = {this, &SecretKeyTask::OnClaimed}});
  Global<Tasks>().TaskInfo.Changed.Add(itemlist.Get(), &TaskList::Refresh);
}

void SecretKeyTask::Show() {
  GameComponent::Show();
  itemlist->Refresh();
}

void SecretKeyTask::SetActivityTable(Row<DRActivityList> table) {
  activityTable = table;
  Show();
}

std::vector<TaskLook> SecretKeyTask::Rows() const {
  std::vector<TaskLook> rows;
  const auto& groups = Global<Tasks>().TaskInfo->common_tasks().task_info();
  const auto* group = Find(groups, activityTable ? activityTable->RelatId : kKeyTasks);
  if (!group) return rows;
  for (const auto& [id, node] : group->tasks()) {
    const auto task = Load<DRTask>(engine::ParseOr0(node.id()));
    if (!task || !task->IsShow) continue;
    rows.push_back({.id = task->Id,
                    .text = Utils::Text::GetLanguageText(task->Desc, task->Require),
                    .value = double(node.value()),
                    .goal = double(task->Require),
                    .state = TaskLook::StateOf(node.state()),
                    .award = task->Award,
                    .jump = task->Jump});
  }
  // The tasks come from a protobuf map, which promises no order. Sorting by id keeps each row in
  // its place from one refresh to the next.
  std::ranges::sort(rows, {}, &TaskLook::id);
  return rows;
}

void SecretKeyTask::OnClaimed(TaskLook claimed) {
  if (activityTable)
    UpdateActivityRedDot(activityTable->ActivityType);
  else
    UpdateRedHot(RedDotType::SecretKeyTask);
  // The claimed task came from Rows, which lists only tasks that have a table row, so the result
  // is used without a null check.
  const DRTask& task = *Load<DRTask>(claimed.id);
  const std::string id = std::to_string(task.Id);
  ReportTaskClaim(task);
  // The event is sent only for an activity of the draw type and a task of its group; for the key
  // tasks the null check ends the condition first.
  if (activityTable && activityTable->Type == kDrawTasksActivity && task.Type == activityTable->RelatId)
    ChannelLogic::SendShuShuEvent("gacha_task", {{"gacha_task id", id}});
}
