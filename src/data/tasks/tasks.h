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

  void UpdateTask(const proto::task::TaskInfo& news);  // tasks that moved on
  void UpdateMainline(const proto::task::TaskNode& node);
};
