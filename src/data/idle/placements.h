#pragma once
// Posts at which heroes work while the player is away: training earns the hero proficiency, the institute
// earns items. Loaded when the patrol screen opens, not at login.
#include "data/core/held.h"

namespace proto::inventory {
class PlacementReq;
class PlacementRes;
}  // namespace proto::inventory

class Placements : public Feature {
 public:
  Held<proto::inventory::PlacementRes> PlacementInfo;

  // Unlocks a post, assigns a hero or claims a reward. Both return false after a failure.
  Task<bool> ReqPlacementInfo(proto::inventory::PlacementReq request);
  Task<bool> InitPlacementInfo(bool overlay = true);

  // ---- Unused: nothing in the game calls this
  void UpdatePlacementInfo(const std::string& content);  // the posts from a push
};
