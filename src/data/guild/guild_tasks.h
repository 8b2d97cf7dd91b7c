#pragma once
// The day's guild tasks, and the chests that their points open.
#include "data/core/held.h"
#include "data/player/milestone.h"

namespace proto::guild {
class GuildTaskHallInfo;
}

class GuildTasks : public Feature {
 public:
  static constexpr int32_t kAllFinished = 0;

  Held<proto::guild::GuildTaskHallInfo> GuildTaskHallData;
  std::vector<Milestone> Chests() const;

  Task<bool> RpcGuildTaskHall(bool overlay = true);
  Task<bool> RpcGuildTaskAllReceive(int32_t taskId);  // with an id: finishes that task for a video
  Task<bool> RpcGuildTaskHallChestAllReceive();

  void UpdateGuildTaskData(const std::string& nodes);  // the server's push, a JSON list
};
