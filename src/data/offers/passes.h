#pragma once
// The level passes and the season's pass.
#include "data/core/held.h"

namespace proto::activity {
class BattlePassList;
class SeasonPassList;
}  // namespace proto::activity

class Passes : public Feature {
 public:
  Held<proto::activity::BattlePassList> BattlePassInfo;
  Held<proto::activity::SeasonPassList> SeasonInfo;
};

// Whether a map of a pass's record, such as its tiers or a step's states, has this value under the key.
template <class Map>
bool Holds(const Map& map, int32_t key, int32_t value) {
  const auto* found = Find(map, key);
  return found && *found == value;
}
