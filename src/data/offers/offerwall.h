#pragma once
// Rewards that the player has earned on the offerwall. Its entry button is ui/framework/free_diamond.h.
#include "data/core/global.h"

class Offerwall : public Feature {
 public:
  // Claims them. They appear on the offerwall's own screen instead of the award pop-up.
  Task<> RpcTapJoyChange();
};

namespace Utils::UIParameter {
struct UITapjoyReward {
  IntMap reward;  // item id → count
};
}  // namespace Utils::UIParameter
