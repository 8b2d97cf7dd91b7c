#pragma once
// Daily, weekly and achievement tasks with their medal boxes, the common groups, and the record of the main
// line. The server counts the progress and pushes it. Target tasks are in target_tasks.h.
#include "data/core/held.h"
#include "data/player/milestone.h"
#include "framework/enumerations/activities.h"

struct DRActivity;
struct DRTask;
namespace proto::task {
class MainlineTaskInfo;
class RetGetTask;
class RetOnekeyGetTask;
class TaskInfo;
class TaskNode;
}  // namespace proto::task

class Tasks : public Feature {
 public:
  using Kind = Const::TableDefine::TaskType;

  Held<proto::task::TaskInfo> TaskInfo;
  Held<proto::task::MainlineTaskInfo> MainlineTaskInfo;

  // These return false after a failure. Each claim applies its answer to TaskInfo.
  Task<bool> PrcGetTaskInfo();
  Task<bool> PrcReceiveTask(int32_t id);  // a target task or one of a common group
  Task<bool> RpcReceiveTask(int32_t id);  // a daily, weekly or achievement task
  // A row of Activity: every reached box of its kind, or the current achievement level, which a video
  // doubles.
  Task<bool> PrcReceiveTaskMedal(int32_t id, bool doubled = false);

  Event<proto::task::RetGetTask> UpdateTaskInfo;           // after PrcReceiveTask
  Event<proto::task::RetOnekeyGetTask> UpdateNewTaskInfo;  // after RpcReceiveTask

  // For daily, weekly and achievement tasks; other kinds have nothing.
  std::vector<proto::task::TaskNode> Nodes(Kind kind) const;
  std::vector<Milestone> MedalLadder(Kind kind) const;  // achievements: only the current level
  bool IsReceiveTask(Kind kind) const;                  // a task or a box can be claimed
  bool IsReceiveCommonTask(int32_t group) const;        // a listed task of a common group can be claimed

  void UpdateTask(const proto::task::TaskInfo& news);  // tasks that moved on
  void UpdateMainline(const proto::task::TaskNode& node);
};

// Each video that has doubled an achievement level adds a bonus to every later level.
int32_t AchievementBonus(int32_t adTimes);
IntMap AchievementLevelAward(const DRActivity& level, int32_t adTimes, bool doubled);

void ReportTaskClaim(const DRTask& task);  // the analytics event of a successful claim
void ReportTaskParticipation();            // sent once ever
