#pragma once
// The tower that is climbed floor by floor: today's tries and floors, and the floors of all days.
#include "data/core/held.h"

namespace proto::user {
class TowerClimbInfo;
}  // namespace proto::user

class TowerClimb : public Feature {
 public:
  Held<proto::user::TowerClimbInfo> newTowerInfo;

  bool ReachedTop() const;    // today
  bool HasUnusedRun() const;  // a try has been used up, but its climb never began

  Task<bool> RpcNewTowerInfo(bool overlay = true);
  Task<bool> RpcNewTowerAd();  // one more try, after a video

  // ---- Unused: nothing in the game calls this
  Task<bool> RpcNewTowerStart();  // announces a climb; the level's start uses up the try
};
