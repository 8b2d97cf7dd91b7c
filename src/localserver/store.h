#pragma once
// Purchases with real money. The store (calls/offers/store.cpp) sees to orders and to granting each exactly
// once; an area only says what its shop rows give, with the members `sell`, `paid` and `after_purchase` of
// its Group:
//
//   bool Sell(CallContext& call, const DRShop& row) {
//     if (row.Type != int32_t(StoreType::ChapterGift)) return false;
//     UseLimit(call, {"ChapterGift", row.Id}, 1);
//     GrantAward(call, row.Content2, "ChapterGift");
//     return true;
//   }
//
// `sell` also runs as a trial before the player pays, and is rolled back: what it refuses costs no money.
// `after_purchase` returns the records that it may have changed; an empty text leaves the client's as it is.
#include <cmath>

#include "framework/enumerations/shop.h"
#include "localserver/call_context.h"

struct DRMonth;

namespace localserver {

// What the player's running month cards and video privileges add; 0 when nothing does.
float Privilege(CallContext& call, Const::TableDefine::PrivilegeType type);

// Adds a price to a total, rounded to cents, so that the total meets a goal such as 4.99 exactly.
inline double AddDollars(double total, float price) { return std::round((total + price) * 100) / 100; }

// When the player ordered what is now being sold. The daily limits of packs and the rewards for a day's
// payments go by it: the delivery may come after midnight, or at the next login.
inline int64_t OrderTime(const CallContext& call) { return call.ordered > 0 ? call.ordered : call.now; }

void SellMonthCard(CallContext& call, const DRMonth& row);

struct StoreOrder {
  std::string table;  // "Shop" or "Month"
  int32_t id = 0;
  float dollars = 0;
  bool delivered = false;
  bool refunded = false;  // delivered, but as diamonds
  int64_t placed = 0;
  DESCRIBE(table, id, delivered, refunded, placed, dollars)
};
// Outlasts a reset of the account: what has been paid for is still to be delivered.
struct StoreOrders {
  engine::OrderedMap<std::string, StoreOrder> all;  // by number
  DESCRIBE(all)
};

}  // namespace localserver
