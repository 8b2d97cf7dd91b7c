// Daily and weekly tasks and achievements: what is there to do, and how far it has come.
#include "localserver/tasks.h"

#include "consts.pb.h"
#include "framework/table_enumerations.h"
#include "localserver/records.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "util/table.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using namespace proto::task;
using Kind = Const::TableDefine::TaskType;
using Nodes = google::protobuf::Map<std::string, TaskNode>;

void AddNode(Nodes& nodes, const DRTask& task) {
  TaskNode& node = nodes[std::to_string(task.Id)];
  node.set_id(std::to_string(task.Id));
  node.set_state(TaskProgress);
}
void AddAll(Nodes& nodes, Kind kind) {
  for (auto* task : Utils::Table::Group(&DRTask::Type, int32_t(kind))) AddNode(nodes, *task);
}

void Begin(CallContext& call) {
  if (auto* info = call.player.New<TaskInfo>()) {
    // Achievements come in chains, of which the first is there.
    const auto& all = Utils::Table::Group(&DRTask::Type, int32_t(Kind::Achievement));
    for (auto* task : all)
      if (std::none_of(all.begin(), all.end(), [&](auto* before) { return before->Next == task->Id; }))
        AddNode(*info->mutable_achieve_tasks()->mutable_tasks(), *task);
  }
}

// Raises a node that counts this. False: it stays as it is.
template <class Change>
bool Raise(TaskNode& node, TaskMainType what, Change change) {
  const auto task = Utils::Table::Load<DRTask>(engine::ParseOr0(node.id()));
  if (!task || task->MainType != what || node.state() != TaskProgress) return false;
  const int64_t value = change(node.value());
  if (value <= node.value()) return false;
  node.set_value(value);
  if (value >= task->Require) node.set_state(TaskFinished);
  return true;
}

template <class Change>
void RaiseAll(CallContext& call, TaskMainType what, Change change) {
  TaskInfo& info = call.player.Change<TaskInfo>();
  TaskInfo changed;
  auto raise = [&](auto& part, auto* (TaskInfo::*of_changed)()) {
    for (auto& [id, node] : *part.mutable_tasks())
      if (Raise(node, what, change)) (*(changed.*of_changed)()->mutable_tasks())[id] = node;
  };
  raise(*info.mutable_daily_tasks(), &TaskInfo::mutable_daily_tasks);
  raise(*info.mutable_weekly_tasks(), &TaskInfo::mutable_weekly_tasks);
  raise(*info.mutable_achieve_tasks(), &TaskInfo::mutable_achieve_tasks);
  auto push = [&](proto::consts::GameNoticeCode code, const google::protobuf::Message& message) {
    const TextMap content{{"content", ToJson(message)}};
    call.Push(code, engine::WriteRecord(content));
  };
  if (changed.has_daily_tasks() || changed.has_weekly_tasks() || changed.has_achieve_tasks())
    push(proto::consts::TaskInfoUpdate, changed);
}

void Count(CallContext& call, TaskProgressStep step) {
  RaiseAll(call, step.what, [step](int64_t value) { return step.After(value); });
}

void TellAllGroups(CallContext& call, TaskProgressStep step) {
  for (auto* group : Groups())
    if (group->count) group->count(call, step);
}

void NewDay(CallContext& call) {
  auto& info = call.player.Change<TaskInfo>();
  info.clear_daily_tasks();
  info.mutable_daily_tasks()->set_task_time(call.now);
  AddAll(*info.mutable_daily_tasks()->mutable_tasks(), Kind::DailyTask);
  auto week_of = [](int64_t stamp) {
    return Utils::TimeHelp::PeriodStart(Utils::TimeHelp::Period::week, stamp);
  };
  if (week_of(info.weekly_tasks().task_time()) != week_of(call.now)) {
    info.clear_weekly_tasks();
    info.mutable_weekly_tasks()->set_task_time(call.now);
    AddAll(*info.mutable_weekly_tasks()->mutable_tasks(), Kind::WeeklyTask);
  }
  CountTasks(call, LoginGameCount, 1);
}

constexpr CallRow kCalls[] = {
    {"rpc_get_task_info", FullRecord<TaskInfo>},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = Begin, .new_day = NewDay, .count = Count);

void CountTasks(CallContext& call, TaskMainType what, int64_t more) {
  if (more > 0) TellAllGroups(call, {what, more, false});
}
void RaiseTasks(CallContext& call, TaskMainType what, int64_t value) {
  TellAllGroups(call, {what, value, true});
}

}  // namespace localserver
