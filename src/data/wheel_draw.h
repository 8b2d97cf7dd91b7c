#pragma once
// The festival's wheel, an activity.
#include "app/hub/held.h"

namespace proto::activity {
class HalloweenInfo;
}  // namespace proto::activity

class WheelDraw : public Feature {
 public:
  Held<proto::activity::HalloweenInfo> HalloweenInfo;
};
