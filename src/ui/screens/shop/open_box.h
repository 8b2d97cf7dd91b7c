#pragma once
// The result screen of a draw. It opens the box once for each reward, lays ten of them out in a grid, offers
// to buy again, and at the end hands everything to the award pop-up.
#include "framework/action.h"
#include "platform/analytics_payloads.h"
#include "util/table.h"

struct DRShop;

namespace Utils::UIParameter {

// A source that fills it includes shop.pb.h.
struct UIOpenBox {
  Row<DRShop> table{};
  ShuShuEvent::Draws rewards, extraReward;
  Action<int32_t> PuchaseShop;  // buys so many draws again, which opens this screen anew
};

}  // namespace Utils::UIParameter

IntMap GoodsOf(const ShuShuEvent::Draws& results);         // item id → summed count
int32_t BestQualityOf(const ShuShuEvent::Draws& results);  // any hero counts as 5
