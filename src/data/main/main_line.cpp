/*
 * Reads the current main line task from the record in Tasks and claims its reward.
 * ReceiveMainLineTaskReward calls ReveiveMainLineTask, which builds the REWARD request and passes
 * it to RepMainlineTask, where the server is asked and the returned node is handed to Tasks. Both
 * claiming functions send their analytics only after a successful claim.
 */
#include "data/main/main_line.h"

#include "data/core/ask.h"
#include "data/tasks/tasks.h"
#include "framework/enumerations/activities.h"
#include "platform/analytics.h"
#include "tables/task_tables.h"
#include "task.pb.h"

using ChannelLogic::SendShuShuEvent;
using Const::TableDefine::TaskType;

namespace {

const char* ReasonOf(TaskType type) {
  switch (type) {
    case TaskType::DailyTask:
      return "DayTask";
    case TaskType::WeeklyTask:
      return "WeekTask";
    case TaskType::Achievement:
      return "AchTask";
    case TaskType::MainLineTask:
      return "MainTask";
    default:
      return "";
  }
}

}  // namespace

Row<DRTask> CurrentMainLineTask() {
  // Text that is no number parses to 0, which gives the null row.
  const int32_t id = engine::ParseOr0(Global<Tasks>().MainlineTaskInfo->node().id());
  return id > 0 ? Utils::Table::Load<DRTask>(id) : Row<DRTask>();
}

Task<bool> RepMainlineTask(proto::task::ReqMainlineTask request) {
  const auto answer = co_await Ask<proto::task::RspMainlineTask>({"rpc_get_mainline", request, true});
  if (answer) Global<Tasks>().UpdateMainline(answer->node());
  co_return answer.has_value();
}

Task<bool> ReveiveMainLineTask(int32_t id, std::string reason) {
  proto::task::ReqMainlineTask request;
  request.set_action(proto::task::REWARD);
  request.set_extra(std::to_string(id));
  const bool claimed = co_await RepMainlineTask(request);
  if (claimed)
    SendShuShuEvent("maintask_completed", {{"maintask_id", std::to_string(id)}, {"_reason", reason}});
  co_return claimed;
}

// The row must not be null, as its Id and Type are read before anything is sent.
Task<bool> Utils::Game::ReceiveMainLineTaskReward(Row<DRTask> table) {
  const bool claimed = co_await ReveiveMainLineTask(table->Id, ReasonOf(TaskType(table->Type)));
  if (!claimed) co_return false;
  ReportTaskClaim(*table);
  ReportTaskParticipation();
  co_return true;
}
