#pragma once
// The tower that is climbed floor by floor.
#include "data/core/held.h"

namespace proto::user {
class TowerClimbInfo;
}  // namespace proto::user

class TowerClimb : public Feature {
 public:
  Held<proto::user::TowerClimbInfo> newTowerInfo;

  Task<bool> RpcNewTowerAd();  // one more try, after a video
};
