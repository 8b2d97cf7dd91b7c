#pragma once
// The full-screen show of recruited heroes. A draw opens it, and opens it again after "recruit again".
#include "framework/action.h"
#include "platform/analytics_payloads.h"
#include "util/table.h"

struct DRShop;

namespace Utils::UIParameter {

// A source that fills or reads it includes shop.pb.h.
struct UIShowRecruit {
  Row<DRShop> table{};
  Action<> OnCostBtn;  // buys Multip draws again
  ShuShuEvent::Draws rewards, extraReward;
  int32_t Multip = 1;
};

}  // namespace Utils::UIParameter
