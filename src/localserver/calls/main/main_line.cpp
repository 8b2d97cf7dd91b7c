// The main line: one task at a time. Everything is counted from the player's first day, so what he has done
// before a task comes up counts for it.
#include "consts.pb.h"
#include "framework/enumerations/activities.h"
#include "localserver/checks.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/task_tables.h"
#include "task.pb.h"

namespace localserver {
namespace {

using namespace proto::task;

// The last task that was claimed. A new version of the game can make the line longer.
struct MainLineClaimed {
  int32_t task = 0;
  DESCRIBE(task)
};

// An empty node ends the line.
TaskNode NodeOf(CallContext& call, int32_t id) {
  const auto task = Utils::Table::Load<DRTask>(id);
  return task ? NodeByTotal(call, *task) : TaskNode();
}

// An update may have changed or removed the player's task, or put more behind the last one.
void Begin(CallContext& call) {
  const auto& tasks = Utils::Table::Group(&DRTask::Type, int32_t(Const::TableDefine::TaskType::MainLineTask));
  if (tasks.empty()) return;
  TaskNode& node = *call.player.Change<MainlineTaskInfo>().mutable_node();
  int32_t task = engine::ParseOr0(node.id());
  if (!Utils::Table::Load<DRTask>(task)) {
    const int32_t claimed = call.player.Get<MainLineClaimed>().task;
    const auto last = Utils::Table::Load<DRTask>(claimed);
    task = claimed == 0 ? tasks[0]->Id : last ? last->Next : 0;
  }
  node = NodeOf(call, task);
}

void Count(CallContext& call, TaskProgressStep) {
  const TaskNode& before = call.player.Get<MainlineTaskInfo>().node();
  if (before.state() != TaskProgress) return;
  const TaskNode node = NodeOf(call, engine::ParseOr0(before.id()));
  if (node.value() <= before.value()) return;
  *call.player.Change<MainlineTaskInfo>().mutable_node() = node;
  PushRecord(call, proto::consts::NoviceMainline, node);
}

void Claim(CallContext& call, int32_t id) {
  auto& line = call.player.Change<MainlineTaskInfo>();
  const DRTask& task = RowOf<DRTask>(id);
  Require(line.node().id() == std::to_string(id));
  Require(line.node().state() == TaskFinished, errors::PreNotFinish);
  *line.mutable_node() = NodeOf(call, task.Next);
  call.player.Change<MainLineClaimed>().task = id;
  GrantAward(call, task.Award, "MainTask");
}

std::string MainLine(CallContext& call) {
  const auto request = call.Read<ReqMainlineTask>();
  if (request.action() == REWARD) Claim(call, ParseNumber(request.extra()));
  RspMainlineTask answer;
  *answer.mutable_node() = call.player.Get<MainlineTaskInfo>().node();
  return ToJson(answer);
}

constexpr CallRow kCalls[] = {{"rpc_get_mainline", MainLine}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = Begin, .count = Count);

}  // namespace localserver
