#pragma once
// The pop-up in which the player buys energy (no parameter), or confirms a shop row or a daily-shop item.
#include "framework/action.h"
#include "util/shared.h"
#include "util/table.h"

struct DRItem;
struct DRShop;
namespace proto::shop {
class DailyShopItem;
}

namespace Utils::UIParameter {

struct UICostCommon {
  Row<DRItem> itemtable{};  // with `daily`
  Shared<const proto::shop::DailyShopItem> daily;
  Row<DRShop> table{};  // gold to buy, or equipment to look at
  // For a shop row: it has been bought. For a daily item: the player has confirmed, and the opener buys it.
  Action<> UpdatePage;
};

}  // namespace Utils::UIParameter
