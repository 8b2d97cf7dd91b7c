// The main line: one task at a time. Everything is counted from the player's first day, so what he has done
// before a task comes up counts for it.
#include "consts.pb.h"
#include "framework/table_enumerations.h"
#include "localserver/checks.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/task_tables.h"
#include "task.pb.h"

namespace localserver {
namespace {

using namespace proto::task;

TaskNode& Current(CallContext& call) { return *call.player.Change<MainlineTaskInfo>().mutable_node(); }

Row<DRTask> RowOfNode(const TaskNode& node) {
  return Utils::Table::Load<DRTask>(engine::ParseOr0(node.id()));
}

// After the last task the line stands still, until the table has another one.
void Advance(CallContext& call) {
  TaskNode& node = Current(call);
  const auto task = RowOfNode(node);
  const auto next = task ? Utils::Table::Load<DRTask>(task->Next) : Row<DRTask>();
  if (next && node.state() == TaskReceived) node = NodeByTotal(call, *next);
}

void Begin(CallContext& call) {
  const auto tasks = InOrderOfChains(int32_t(Const::TableDefine::TaskType::MainLineTask));
  if (tasks.empty()) return;
  if (!call.player.Has<MainlineTaskInfo>()) Current(call) = NodeByTotal(call, *tasks.front());
  if (Current(call).id().empty()) {  // older versions forgot the last task
    Current(call) = NodeByTotal(call, *tasks.back());
    Current(call).set_state(TaskReceived);
  }
  Advance(call);
}

void Count(CallContext& call, TaskProgressStep) {
  const TaskNode& before = call.player.Get<MainlineTaskInfo>().node();
  const auto task = RowOfNode(before);
  if (!task || before.state() != TaskProgress) return;
  const TaskNode node = NodeByTotal(call, *task);
  if (node.value() <= before.value()) return;
  *call.player.Change<MainlineTaskInfo>().mutable_node() = node;
  PushRecord(call, proto::consts::NoviceMainline, node);
}

void Claim(CallContext& call, int32_t id) {
  const DRTask& task = RowOf<DRTask>(id);
  TaskNode& node = Current(call);
  Require(node.id() == std::to_string(id));
  RequireFinished(&node);
  node.set_state(TaskReceived);
  Advance(call);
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
