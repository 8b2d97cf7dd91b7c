#pragma once
// The daily challenges and resource levels: today's attempts, and the settlement of their runs.
#include "data/core/held.h"
#include "data/levels/level_rules.h"

namespace proto::user {
class ArgLevelSettle;
class ChallengeProgress;
class DailyInfo;
class LevelTypeInfo;
}  // namespace proto::user

class DailyLevels : public Feature {
 public:
  Held<proto::user::DailyInfo> DailyInfo;

  // Today's entry of a level type. Without one they return null, 0 or false.
  Shared<const proto::user::LevelTypeInfo> LevelTypeData(LevelType type) const;
  Shared<const proto::user::ChallengeProgress> LevelTypeChallengeProgress(LevelType type) const;
  int32_t LevelTypeTimes(LevelType type) const;     // attempts used
  int32_t LevelTypeBuyTimes(LevelType type) const;  // attempts bought
  bool LevelTypeCanSweep(LevelType type) const;
  int32_t TriesLeft(LevelType type) const;    // bought ones count once the free ones are used up
  bool MayFight(const DRLevel& level) const;  // a try is left, or was used up for a fight that never began

  Task<bool> RpcDayChallengeInfo();
  Task<bool> RpcDayChallengeGems();  // buys an attempt at the daily challenge
  Task<bool> RpcDayChallengeGain(int32_t level, int32_t chest, bool doubled);  // chests count from 1
  Task<bool> RpcLevelSweep(int32_t level, int32_t difficulty);

  // Settlements return false for an empty answer and throw on failure, like Levels::RpcLevelSettle.
  Task<bool> RpcDayChallengeDone(proto::user::ArgLevelSettle result);  // challenge, gold, tower and ruins
  Task<bool> RpcDayActivityDone(LevelType type, proto::user::ArgLevelSettle result);  // all other types
};
