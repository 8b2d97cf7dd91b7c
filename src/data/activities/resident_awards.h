#pragma once
// The resident activity, which always runs, round after round. It has four tracks with a record each: days
// signed in, tasks, dollars paid and diamonds spent. The server pushes the progress of the last three.
#include "data/core/held.h"
#include "data/player/milestone.h"

namespace proto::user {
class ActivityRechargeAward;
class ActivitySingInAward;
class ActivityTaskAward;
class ActivityDiamondCostAward;
}  // namespace proto::user

ENUM(ResidentActivityType, SignIn = 1, Task, AcmuRecharge, AcumuConsume);

// The resident activity's rows in tables that it shares with others.
ENUM(ActivityAcumuType, Recharge = 1, Consume);  // DRActivityRecharge::Type
inline constexpr int32_t kResidentSignInGroup = 1;
inline constexpr int32_t kResidentTaskType = 4;

// Whether a step of a track has been claimed.
template <class Record>
bool Gained(const Record& record, int32_t id) {
  return record.gained().contains(id) && record.gained().at(id);
}

// The steps of a track in table order, for the client and the server.
std::vector<Milestone> LadderOf(const proto::user::ActivitySingInAward& record);
std::vector<Milestone> LadderOf(const proto::user::ActivityTaskAward& record);
std::vector<Milestone> LadderOf(const proto::user::ActivityRechargeAward& record);
std::vector<Milestone> LadderOf(const proto::user::ActivityDiamondCostAward& record);

class ResidentAwards : public Feature {
 public:
  Held<proto::user::ActivitySingInAward> ActivitySignInAward;
  Held<proto::user::ActivityRechargeAward> ActivityRechargeAward;
  Held<proto::user::ActivityTaskAward> ActivityTaskAward;
  Held<proto::user::ActivityDiamondCostAward> ActivityDiamondCostAward;

  struct Track {
    bool open = false;
    int64_t end = 0;  // of the round
    std::vector<Milestone> ladder;
    bool Running() const;
  };
  Track TrackOf(ResidentActivityType type) const;

  // Each claims a step, or with `onlyGet` just reloads its record. False after a failure.
  Task<bool> RpcActivitySignIn(bool onlyGet, int32_t awardId);
  Task<bool> RpcActivityTask(bool onlyGet, int32_t awardId);
  Task<bool> RpcActivityRecharge(bool onlyGet, int32_t awardId);
  Task<bool> RpcActivityDiamondCost(bool onlyGet, int32_t awardId);
};
