#pragma once
// The main line: one task at a time that leads a new player through the game. Its record is
// Tasks::MainlineTaskInfo.
#include "framework/base.h"
#include "util/table.h"

struct DRTask;
namespace proto::task {
class ReqMainlineTask;
}

Row<DRTask> CurrentMainLineTask();  // null at the end of the line

// These return false after a failure. The server pushes the reward.
Task<bool> RepMainlineTask(proto::task::ReqMainlineTask request);
Task<bool> ReveiveMainLineTask(int32_t id, std::string reason);

namespace Utils::Game {
Task<bool> ReceiveMainLineTaskReward(Row<DRTask> table);  // the same, with its analytics
}
