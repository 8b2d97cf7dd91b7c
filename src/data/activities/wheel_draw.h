#pragma once
// The festival's wheel, an activity.
#include "data/core/held.h"

namespace proto::activity {
class HalloweenInfo;
}  // namespace proto::activity

class WheelDraw : public Feature {
 public:
  Held<proto::activity::HalloweenInfo> HalloweenInfo;
};
