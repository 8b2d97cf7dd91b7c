// The main line: one task at a time. Everything is counted from the player's first day, so what he has done
// before a task comes up counts for it.
#include "consts.pb.h"
#include "framework/table_enumerations.h"
#include "localserver/checks.h"
#include "localserver/wallet.h"
#include "tables/task_tables.h"
#include "task.pb.h"

namespace localserver {
namespace {

using namespace proto::task;

// The node of a task with the player's totals. An empty node ends the line.
TaskNode NodeOf(const MainlineTaskInfo& line, int32_t id) {
  TaskNode node;
  const auto task = Utils::Table::Load<DRTask>(id);
  if (!task) return node;
  const int64_t* total = Find(line.schedule(), task->MainType);
  node.set_id(std::to_string(id));
  node.set_value(total ? *total : 0);
  node.set_state(node.value() >= task->Require ? TaskFinished : TaskProgress);
  return node;
}

void Begin(CallContext& call) {
  const auto& tasks = Utils::Table::Group(&DRTask::Type, int32_t(Const::TableDefine::TaskType::MainLineTask));
  if (tasks.empty()) return;
  if (auto* line = call.player.New<MainlineTaskInfo>()) *line->mutable_node() = NodeOf(*line, tasks[0]->Id);
}

void Count(CallContext& call, TaskProgressStep step) {
  if (call.player.Get<MainlineTaskInfo>().node().id().empty()) return;
  auto& line = call.player.Change<MainlineTaskInfo>();
  int64_t& total = (*line.mutable_schedule())[step.what];
  total = std::max(total, step.After(total));
  const TaskNode node = NodeOf(line, engine::ParseOr0(line.node().id()));
  if (line.node().state() != TaskProgress || node.value() <= line.node().value()) return;
  *line.mutable_node() = node;
  PushRecord(call, proto::consts::NoviceMainline, node);
}

void Claim(CallContext& call, int32_t id) {
  auto& line = call.player.Change<MainlineTaskInfo>();
  const DRTask& task = RowOf<DRTask>(id);
  Require(line.node().id() == std::to_string(id));
  Require(line.node().state() == TaskFinished, errors::PreNotFinish);
  *line.mutable_node() = NodeOf(line, task.Next);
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
