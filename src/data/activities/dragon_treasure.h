#pragma once
// The dragon's treasure, an activity.
#include "data/core/held.h"

namespace proto::activity {
class DragonTreasureInfo;
}  // namespace proto::activity

class DragonTreasure : public Feature {
 public:
  Held<proto::activity::DragonTreasureInfo> DragonTreasureInfo;
};
