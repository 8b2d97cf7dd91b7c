// Groups of tasks that are never reset, such as those that earn keys for seals. They come in chains: claiming
// a task brings its successor, which keeps the progress.
#include "consts.pb.h"
#include "framework/enumerations/activities.h"
#include "localserver/calls/tasks/target_tasks.h"
#include "localserver/checks.h"
#include "localserver/records.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/task_tables.h"
#include "task.pb.h"

namespace localserver {
namespace {

using namespace proto::task;

constexpr auto kKeyTasks = int32_t(Const::TableDefine::TaskType::SecretKeyTask);

auto& GroupsIn(TaskInfo& info) { return *info.mutable_common_tasks()->mutable_task_info(); }

// Adds the task's node, or brings it up to the group's counters.
TaskNode& UpdateNode(CommonTaskInfo& group, const DRTask& task) {
  TaskNode& node = (*group.mutable_tasks())[std::to_string(task.Id)];
  node = MakeTaskNode(task.Id, (*group.mutable_task_values())[task.MainType], task.Require);
  return node;
}

// Runs after the group that creates the record.
void OpenKeyTasks(CallContext& call) {
  CommonTaskInfo& group = GroupsIn(call.player.Change<TaskInfo>())[kKeyTasks];
  const auto nodeOf = [&](const DRTask& task) { return Find(group.tasks(), std::to_string(task.Id)); };
  for (const DRTask* task : MissingTasks(call, kKeyTasks, nodeOf)) UpdateNode(group, *task);
}

void Count(CallContext& call, TaskProgressStep step) {
  TaskInfo changed;
  for (auto& [type, group] : GroupsIn(call.player.Change<TaskInfo>())) {
    int64_t& value = (*group.mutable_task_values())[step.what];
    if (step.After(value) <= value) continue;
    value = step.After(value);
    for (const auto& [id, node] : group.tasks()) {
      const auto task = Utils::Table::Load<DRTask>(engine::ParseOr0(id));
      if (task && task->MainType == step.what && node.state() == TaskProgress)
        (*GroupsIn(changed)[type].mutable_tasks())[id] = UpdateNode(group, *task);
    }
  }
  if (changed.has_common_tasks()) PushRecord(call, proto::consts::TaskInfoUpdate, changed);
}

std::string Claim(CallContext& call) {
  const DRTask& task = RowOf<DRTask>(PayloadNumber(call));
  if (IsTargetTask(task)) return ClaimTargetTask(call, task);
  const std::string id = std::to_string(task.Id);
  CommonTaskInfo* group = Find(GroupsIn(call.player.Change<TaskInfo>()), task.Type);
  Require(group, errors::OutDate);  // an event's group is removed at its end
  TaskNode* node = Find(*group->mutable_tasks(), id);
  RequireFinished(node);
  node->set_state(TaskReceived);
  NoteClaim(call, task);
  if (task.Next > 0) {
    group->mutable_tasks()->erase(id);
    node = &UpdateNode(*group, RowOf<DRTask>(task.Next, errors::ConfigError));
  }
  RetGetTask answer;
  answer.set_task_id(id);
  *answer.mutable_tasknode() = *node;
  GrantAward(call, task.Award, "Task");
  return ToJson(answer);
}

constexpr CallRow kCalls[] = {{"rpc_get_task_award", Claim}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .new_day = OpenKeyTasks, .count = Count);

}  // namespace localserver
