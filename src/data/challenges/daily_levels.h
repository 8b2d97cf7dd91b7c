#pragma once
// The daily challenges and resource levels: today's attempts, and the settlement of their runs.
#include "data/core/held.h"
#include "data/levels/level_rules.h"

namespace proto::user {
class ArgLevelSettle;
class DailyInfo;
}  // namespace proto::user

class DailyLevels : public Feature {
 public:
  Held<proto::user::DailyInfo> DailyInfo;

  Task<bool> RpcDayChallengeInfo();
  Task<bool> RpcLevelSweep(int32_t level, int32_t difficulty);

  // Settlements return false for an empty answer and throw on failure, like Levels::RpcLevelSettle.
  Task<bool> RpcDayChallengeDone(proto::user::ArgLevelSettle result);  // challenge, gold, tower and ruins
  Task<bool> RpcDayActivityDone(LevelType type, proto::user::ArgLevelSettle result);  // all other types
};
