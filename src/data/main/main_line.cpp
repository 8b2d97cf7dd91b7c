#include "data/main/main_line.h"

#include "data/core/ask.h"
#include "data/player/analytics_events.h"
#include "data/tasks/tasks.h"
#include "framework/table_enumerations.h"
#include "platform/analytics.h"
#include "tables/task_tables.h"
#include "task.pb.h"

using ChannelLogic::SendShuShuEvent;
using Const::TableDefine::TaskType;

namespace {

constexpr int32_t kDailyActivity = 5;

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

void ReportClaim(const DRTask& task) {
  const std::string id = std::to_string(task.Id);
  if (TaskType(task.Type) == TaskType::Achievement)
    SendShuShuEvent("achievement_unlock",
                    {{"reason", "领取奖励"}, {"task_name", task.Desc}, {"task_id", id}});
  else
    SendShuShuEvent("repetition_work", {{"reason", "任务奖励"},
                                        {"TaskType", std::to_string(task.Type)},
                                        {"task_name", task.Desc},
                                        {"task_id", id}});
  Participate(kDailyActivity, "日常");
}

}  // namespace

Row<DRTask> CurrentMainLineTask() {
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
  SendShuShuEvent("maintask_completed", {{"maintask_id", std::to_string(id)}, {"_reason", reason}});
  co_return claimed;
}

Task<bool> Utils::Game::ReceiveMainLineTaskReward(Row<DRTask> table) {
  ReportClaim(*table);
  return ReveiveMainLineTask(table->Id, ReasonOf(TaskType(table->Type)));
}
