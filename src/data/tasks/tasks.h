#pragma once
// Daily, weekly and achievement tasks, and the main line of tasks.
#include "data/core/held.h"

namespace proto::task {
class TaskInfo;
class MainlineTaskInfo;
class TaskNode;
}  // namespace proto::task

class Tasks : public Feature {
 public:
  Held<proto::task::TaskInfo> TaskInfo;
  Held<proto::task::MainlineTaskInfo> MainlineTaskInfo;

  Task<bool> PrcReceiveTask(int32_t id);  // claims a task of a common group; false after a failure

  void UpdateTask(const proto::task::TaskInfo& news);  // tasks that moved on
  void UpdateMainline(const proto::task::TaskNode& node);
};
