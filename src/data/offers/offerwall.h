#pragma once
// Rewards that the player has earned on the offerwall. Its entry button is ui/framework/free_diamond.h.
#include "data/core/global.h"

class Offerwall : public Feature {
 public:
  void Start() override;
  void Show();          // the player goes there; what he earns is claimed when he comes back
  void ClaimEarlier();  // what was earned before this login, once
  // Claims them. They appear on the offerwall's own screen instead of the award pop-up.
  Task<> RpcTapJoyChange();

 private:
  bool shown_ = false;
  PerLogin<bool> asked_{false};
};

namespace Utils::UIParameter {
struct UITapjoyReward {
  IntMap reward;  // item id → count
};
}  // namespace Utils::UIParameter
