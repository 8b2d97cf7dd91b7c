#pragma once
// The lab: stations that the player unlocks, upgrades and staffs with heroes. No screen shows it yet, and
// nothing loads it, so no hero is busy there.
#include "data/core/held.h"
#include "engine/core/ordered_map.h"

namespace proto::inventory {
class LabDatas;
class LabReq;
}  // namespace proto::inventory

class Lab : public Feature {
 public:
  Held<proto::inventory::LabDatas> LabInfo;

  IntMap GetLabRoleInfo() const;  // station → the hero who is busy there

  // ---- Unused: nothing in the game calls these
  // Both return false after a failure.
  Task<bool> ReqLabInfo(proto::inventory::LabReq request);
  Task<bool> InitLabInfo();
  void UpdateLabInfo(const std::string& content);  // the stations from a push
};
