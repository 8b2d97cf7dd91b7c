// The tasks of festivals and events: a group of the common tasks (calls/tasks/common_tasks.cpp counts and
// pays them) that exists while its activity runs. The group is the activity's RelatId and the tasks' Type.
#include "localserver/mail.h"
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

void Ends(CallContext& call) {
  for (const ActivityRun& run : EndedRuns(call, kKind)) {
    if (!CanEnter(call, *run.row)) continue;  // he has finished them without knowing
    const auto claim = [](CallContext& in_time) { return Answer("rpc_get_task_award", in_time); };
    MailInstead(call, run.end, {{claim, IdsOf(InOrderOfChains(run.row->RelatId))}});
  }
}

void NewDay(CallContext& call) {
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

SERVER_GROUP(.ends = Ends, .new_day = NewDay);

}  // namespace localserver
