#pragma once
// Target tasks: up to three pages of goal chains, some for a limited time, each with medals and boxes. Their
// record is part of Tasks::TaskInfo, and a task is claimed with Tasks::PrcReceiveTask.
#include <optional>

#include "data/core/global.h"
#include "data/player/milestone.h"
#include "framework/enumerations/activities.h"
#include "framework/enumerations/functions.h"

struct DRTargetActivity;
namespace proto::task {
class TargetTaskInfo;
class TaskNode;
}  // namespace proto::task

struct TargetPage {
  int32_t type;  // Task.Type and TargetActivity.Type
  Const::TableDefine::Function gate;
  int32_t days;  // from the opening of its function; 0: it never ends
};
inline constexpr auto kRoleTargetPage = int32_t(Const::TableDefine::TaskType::RoleTask);
inline constexpr TargetPage kTargetPages[] = {
    {kRoleTargetPage, Const::TableDefine::Function::RoleTask, 14},
    {int32_t(Const::TableDefine::TaskType::LevelTask), Const::TableDefine::Function::LevelTask, 0},
    {int32_t(Const::TableDefine::TaskType::SroleTask), Const::TableDefine::Function::SRoleTask, 28},
};

// The argument of the red dot TargetTask is a page's type, or this number for one of its sub-tabs.
inline constexpr int32_t kTagGroupsPerPage = 100;
constexpr int32_t TargetSubTab(int32_t type, int32_t tagGroup) { return type * kTagGroupsPerPage + tagGroup; }

class TargetPages : public Feature {
 public:
  // These return false after a failure. The server pushes the reward.
  Task<bool> ReqTaragetTaskBox(int32_t id);
  Task<bool> ReqTaragetTaskGuildAward();  // the one-time gift of the hero page

  const proto::task::TargetTaskInfo* Page(int32_t type) const;  // may be null; do not keep it
  bool IsRunning(int32_t type) const;                           // its function is open and it has not ended
  bool HasSomethingLeft(int32_t type) const;                    // to do or to claim, while it has not ended
  bool HasGift(int32_t type) const;

  // The current task of each chain, by chain. With a tag group: only the chains of that sub-tab.
  std::vector<proto::task::TaskNode> Nodes(int32_t type, int32_t tagGroup = 0) const;
  std::vector<Milestone> Ladder(int32_t type) const;
  ClaimState IsReceiveTargetTaskBox(const DRTargetActivity& box, int32_t type) const;

  // Whether something can be claimed. With a tag group only its tasks count.
  bool IsVisableTargetTask(int32_t type, int32_t tagGroup = 0) const;
};
