#pragma once
// The analytics events that name one thing on sale.
#include "platform/analytics.h"

namespace ChannelLogic {

// What each of these events carries.
inline TextMap GoodsPairs(int32_t id, const std::string& name) {
  return {{"GamePpropsID", std::to_string(id)}, {"GamePpropsName", name}};
}

// A tap on something that costs money.
inline void ReportPayClick(int32_t id, const std::string& name) {
  GoogleEvent("In-appPurchases_BuyClick", GoodsPairs(id, name));
}

// A tap on something that costs the item `currency`, outside the daily shop.
inline void ReportSpendClick(int32_t currency, const std::string& name) {
  TextMap pairs = GoodsPairs(currency, name);
  pairs.Set("is_dayshop", "false");
  SendShuShuEvent("GamePpropsPurchases_BuyClick", pairs);
}

}  // namespace ChannelLogic
