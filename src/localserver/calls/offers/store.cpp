// Purchases with real money, in two calls: an order before the player pays, and its delivery afterwards. The
// client repeats the second until it hears an answer; the order's number makes that harmless.
#include "localserver/store.h"

#include <cmath>

#include "data/offers/purchases.h"
#include "data/offers/recharge_rewards.h"
#include "localserver/checks.h"
#include "localserver/records.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/gift_pack_tables.h"
#include "tables/shop_tables.h"
#include "task.pb.h"
#include "user.pb.h"
#include "util/contains.h"

namespace localserver {
namespace {

using proto::user::UserInfo;

// Grants the goods and returns their price in dollars.
float Sell(CallContext& call, const StoreOrder& order) {
  if (order.table == "Month") {
    const DRMonth& card = RowOf<DRMonth>(order.id);
    SellMonthCard(call, card);
    return card.Price;
  }
  Require(order.table == "Shop");
  const DRShop& row = RowOf<DRShop>(order.id);
  constexpr auto kMoney = int32_t(Const::TableDefine::CurrencyType::Money);
  Require(Contains(row.CurrencyType, kMoney), errors::IllegalShop);
  for (auto* group : Groups())
    if (group->sell && group->sell(call, row)) return row.Price;
  throw Refusal(errors::IllegalShop);
}

// At the rate of the best diamond pack that is not dearer.
IntMap DiamondsFor(float dollars) {
  const DRShop* best = nullptr;
  for (const DRShop* pack :
       Utils::Table::Group(&DRShop::Type, int32_t(Const::TableDefine::StoreType::Diamond)))
    if (!best || (pack->Price <= dollars && pack->Price > best->Price)) best = pack;
  Require(best && best->Price > 0, errors::ConfigError);
  return {{best->Content, int32_t(std::ceil(dollars / best->Price * float(best->ShopNum)))}};
}

// The offer may have ended or sold out while the player was paying, or an update has removed it. He then gets
// the price in diamonds; a refusal would keep his money and block the product for ever.
float SellOrRefund(CallContext& call, StoreOrder& order) {
  const size_t pushes = call.pushes.size();
  try {
    return Sell(call, order);
  } catch (const Refusal&) {
    call.player.Rollback();
    call.pushes.resize(pushes);
  }
  GrantAward(call, DiamondsFor(order.dollars), "OrderRefund");
  order.refunded = true;
  return order.dollars;
}

void Paid(CallContext& call, float dollars) {
  auto& user = call.player.Change<UserInfo>();
  user.set_first_purchase(RechargeStep::kTaken);
  user.set_recharge_amount(float(AddDollars(user.recharge_amount(), dollars)));
  user.set_order_time(call.now);
  CountTasks(call, proto::task::PurchaseCount, 1);
  for (auto* group : Groups())
    if (group->paid) group->paid(call, dollars);
}

std::string PlaceOrder(CallContext& call) {
  const TextMap request = PayloadTexts(call);
  StoreOrder order{.table = request.Get("table"), .id = ParseNumber(request.Get("id")), .placed = call.now};

  const size_t pushes = call.pushes.size();
  order.dollars = Sell(call, order);  // a trial: refuses what could not be delivered
  call.player.Rollback();
  call.pushes.resize(pushes);

  auto& orders = call.player.Change<StoreOrders>().all;
  const std::string number = std::to_string(call.now) + "-" + std::to_string(orders.size() + 1);
  orders.Set(number, order);
  return number;
}

// No money moves on this machine, so the receipt is taken on trust. A server in front of a real store would
// have the store confirm it here.
std::string Deliver(CallContext& call) {
  const TextMap request = PayloadTexts(call);
  const StoreOrder* stored = call.player.Get<StoreOrders>().all.Find(request.Get("order"));
  Require(stored && !request.Get("receipt").empty());
  StoreOrder order = *stored;
  if (!order.delivered) {
    call.ordered = order.placed;
    Paid(call, SellOrRefund(call, order));
    order.delivered = true;
    call.player.Change<StoreOrders>().all.Set(request.Get("order"), order);
  }

  TextMap records;
  if (order.refunded) records.Set(std::string(kRefunded), "true");
  for (auto* group : Groups())
    for (auto& row : group->after_purchase)
      if (const std::string record = row.handle(call); !record.empty())
        records.Set(std::string(row.id), record);
  return engine::WriteRecord(records);
}

constexpr CallRow kCalls[] = {
    {"rpc_store_order", PlaceOrder},
    {"rpc_store_purchase", Deliver},
};
constexpr CallRow kAfterPurchase[] = {{"UserInfo", Record<UserInfo>}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .after_purchase = kAfterPurchase);

}  // namespace localserver
