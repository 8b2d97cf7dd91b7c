#pragma once
// Sells a row of a draw activity's exchange shop or gift packs. All four tables have the same columns.
#include "data/activities/draw_activity.h"
#include "localserver/checks.h"
#include "localserver/wallet.h"

namespace localserver {

// `purchases` is the record's list of LuckyDrawShop messages. Returns the answer: the row's new count.
template <class Goods, class List>
std::string SellDrawGoods(CallContext& call, const Goods& goods, int32_t limit, List& purchases,
                          const std::string& reason) {
  const int32_t bought = TimesBought(purchases, goods.Id);
  Require(bought < limit, errors::TimesMaxLimit);
  Spend(call, goods.PurchaseCost, reason);
  GrantAward(call, goods.Item, reason);
  return ToJson(SetTimesBought(purchases, goods.Id, bought + 1));
}

}  // namespace localserver
