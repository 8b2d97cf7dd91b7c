#include "data/tasks/tasks.h"

#include "data/core/ask.h"
#include "task.pb.h"

namespace {

template <class Map>
void Merge(const Map& news, Map& held) {
  for (auto& [id, node] : news) held[id] = node;
}

}  // namespace

// The answer's node is the task itself, or the next of its chain.
Task<bool> Tasks::PrcReceiveTask(int32_t id) {
  const auto answer = co_await Ask<proto::task::RetGetTask>({"rpc_get_task_award", std::to_string(id), true});
  if (!answer) co_return false;
  TaskInfo.Change([&](proto::task::TaskInfo& held) {
    for (auto& [type, group] : *held.mutable_common_tasks()->mutable_task_info())
      if (group.mutable_tasks()->erase(answer->task_id()) > 0)
        (*group.mutable_tasks())[answer->tasknode().id()] = answer->tasknode();
  });
  co_return true;
}

// Only nodes are taken over, and only into sections that the record has.
void Tasks::UpdateTask(const proto::task::TaskInfo& news) {
  if (!TaskInfo.Loaded()) return;
  TaskInfo.Change([&](proto::task::TaskInfo& held) {
    if (held.has_daily_tasks())
      Merge(news.daily_tasks().tasks(), *held.mutable_daily_tasks()->mutable_tasks());
    if (held.has_weekly_tasks())
      Merge(news.weekly_tasks().tasks(), *held.mutable_weekly_tasks()->mutable_tasks());
    if (held.has_achieve_tasks())
      Merge(news.achieve_tasks().tasks(), *held.mutable_achieve_tasks()->mutable_tasks());
    for (auto& [type, group] : news.common_tasks().task_info())
      if (auto* known = Find(*held.mutable_common_tasks()->mutable_task_info(), type))
        Merge(group.tasks(), *known->mutable_tasks());
    for (auto& [type, info] : news.target_tasks().data())
      if (auto* known = Find(*held.mutable_target_tasks()->mutable_data(), type)) {
        known->set_medal_num(info.medal_num());
        if (info.end() >= 1) known->set_end(info.end());
        Merge(info.nodes(), *known->mutable_nodes());
      }
  });
}

void Tasks::UpdateMainline(const proto::task::TaskNode& node) {
  MainlineTaskInfo.Change([&](auto& info) { *info.mutable_node() = node; });
}
