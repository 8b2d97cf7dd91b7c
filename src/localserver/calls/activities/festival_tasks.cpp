// The tasks of festivals and events: a group of the common tasks (calls/tasks/common_tasks.cpp counts and
// pays them) that exists while its activity runs. The group is the activity's RelatId and the tasks' Type.
#include "localserver/claims.h"
#include "localserver/schedule.h"
#include "localserver/tasks.h"
#include "tables/activity_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "util/table.h"

namespace localserver {
namespace {

using namespace proto::task;

constexpr auto kKind = Const::TableDefine::FestivalActivityType::Task;

auto& GroupsOf(CallContext& call) {
  return *call.player.Change<TaskInfo>().mutable_common_tasks()->mutable_task_info();
}

// What the finished tasks of a group pay, with those that follow them and are finished as well.
IntMap Unclaimed(const CommonTaskInfo& group) {
  IntMap left;
  for (const auto& [id, node] : group.tasks()) {
    if (node.state() != TaskFinished) continue;
    for (auto task = Utils::Table::Load<DRTask>(engine::ParseOr0(id)); task;
         task = Utils::Table::Load<DRTask>(task->Next)) {
      const auto* value = Find(group.task_values(), task->MainType);
      if (!value || *value < task->Require) break;
      AddGoods(left, task->Award);
    }
  }
  return left;
}

void NewDay(CallContext& call) {
  for (const DRActivityList* ended : EndedRuns(call, kKind))
    if (const auto* group = Find(GroupsOf(call), ended->RelatId)) MailUnclaimed(call, Unclaimed(*group));
  for (const DRActivityList* activity : Utils::Table::Group(&DRActivityList::Type, int32_t(kKind)))
    if (!ActivityWindow(call, kKind, activity->RelatId)) GroupsOf(call).erase(activity->RelatId);
  for (const ActivityRun& run : NewRuns(call, kKind)) {
    CommonTaskInfo& group = GroupsOf(call)[run.row->RelatId];
    group.Clear();
    for (const DRTask* task : FirstOfChains(run.row->RelatId))
      (*group.mutable_tasks())[std::to_string(task->Id)] = MakeTaskNode(task->Id, 0, task->Require);
  }
}

}  // namespace

SERVER_GROUP(.new_day = NewDay);

}  // namespace localserver
