#pragma once
// The trial tower, fought with a line-up of its own.
#include "data/core/held.h"

namespace proto::inventory {
class Role;
}  // namespace proto::inventory
namespace proto::user {
class TrialInfo;
}  // namespace proto::user

class TrialTower : public Feature {
 public:
  Held<proto::user::TrialInfo> TrialInfo;
  PerLogin<int32_t> curTowerFightHeroID;  // the role that fights the next stage

  int32_t HeroTowerStage() const;                                               // at least 1
  std::shared_ptr<const proto::inventory::Role> GetTowerFightHeroData() const;  // null when not owned
  bool IsPassTrialLevel(int32_t stage) const;
  Task<bool> RpcTrialStart();
};
