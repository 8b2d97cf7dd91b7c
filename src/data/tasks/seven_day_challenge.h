#pragma once
// The challenge of a new player's first week: each day opens more tasks, whose medals open boxes.
#include "data/core/held.h"
#include "data/player/milestone.h"

namespace proto::activity {
class SevenDays;
}  // namespace proto::activity

// For a challenge that began at `begin`: when its tasks stop counting, and until when rewards can be claimed.
int64_t SevenDaysTaskEnd(int64_t begin);
int64_t SevenDaysRewardEnd(int64_t begin);

class SevenDayChallenge : public Feature {
 public:
  Held<proto::activity::SevenDays> SevenDaysInfo;

  std::vector<Milestone> MedalLadder() const;  // the boxes

  bool CheckSevenDayIsOpen() const;
  // Returns whether the record is there. Fetches a missing one, at most twice in a run.
  Task<bool> CheckSevenDayChallengeData();

  // These return false after a failure, which the player has been told.
  Task<bool> PrcGetSevenDaysInfo();
  Task<bool> PrcReceiveSevenDays(int32_t cid);        // one task
  Task<bool> RpcReceiveSevenDays(int32_t cid);        // with all other finished tasks of its day
  Task<bool> PrcReceiveSevenDayskMedal(int32_t cid);  // a box, with all others that are reached

  Task<> UpdateSevenDays(std::string json);  // merges pushed tasks

 private:
  int32_t PrcSevenDayInfoTimes = 0;
};
