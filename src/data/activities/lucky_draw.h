#pragma once
// The lucky draw, an activity.
#include "data/core/held.h"

namespace proto::activity {
class LuckyDrawInfo;
}  // namespace proto::activity

class LuckyDraw : public Feature {
 public:
  Held<proto::activity::LuckyDrawInfo> LuckyDrawInfo;
};
