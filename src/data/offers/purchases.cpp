/*
 * Takes a purchase from the tap to the delivered goods and keeps its order in the save on the way.
 * Purchase gets an order number from the server, lets the store take the payment and calls
 * Deliver, which sends the receipt and stores the records that come back. An order without a
 * receipt waits for the store, one with a receipt waits for the server. DeliverLate moves both
 * kinds on later; it shares the busy flag with Purchase, so the two never work on orders at the
 * same time within a login.
 */
#include "data/offers/purchases.h"

#include "activity.pb.h"
#include "data/activities/activity_claims.h"
#include "data/core/ask.h"
#include "data/core/into.h"
#include "data/core/server_connection.h"
#include "data/idle/placements.h"
#include "data/offers/funds.h"
#include "data/offers/gift_packs.h"
#include "data/offers/limited_gifts.h"
#include "data/offers/month_cards.h"
#include "data/offers/passes.h"
#include "data/offers/recharge_rewards.h"
#include "data/player/analytics_events.h"
#include "data/player/analytics_milestones.h"
#include "data/player/local_save.h"
#include "data/player/player_account.h"
#include "data/player/rewards.h"
#include "data/shop/shop.h"
#include "framework/tips.h"
#include "inventory.pb.h"
#include "platform/store_payment.h"
#include "protocol/flat_json.h"
#include "shop.pb.h"
#include "user.pb.h"
#include "util/busy_scope.h"
#include "util/contains.h"

using Utils::UI::OpenUITips;

namespace {

// Where the records of a purchase's answer go, by the names in the server's `after_purchase` rows.
constexpr struct {
  std::string_view name;
  void (*store)(const std::string& json);
} kRecords[] = {
    {"UserInfo", Into<&PlayerAccount::UserInfo>},
    {"MonthCards", Into<&MonthCards::MonthCardsInfo>},
    {"ShopInfo", Into<&Shop::ShopInfo>},
    {"GiftBags", Into<&GiftPacks::GiftBagsInfo>},
    {"LimitGifts", Into<&LimitedGifts::LimitGiftInfo>},
    {"UserFrunds", Into<&Funds::UserFrundsInfo>},
    {"BattlePassList", Into<&Passes::BattlePassInfo>},
    {"SeasonPassList", Into<&Passes::SeasonInfo>},
    {"BuyGoodInfo", Into<&RechargeRewards::BuyGoodInfo>},
    {"NewbieRechargeInfo", Into<&RechargeRewards::NewbieRechargeInfo>},
    {"RechargeSign", Into<&RechargeRewards::RechargeSign>},
    {"ManyDaysLimitsPackge", Into<&RechargeRewards::ManyDaysLimitsPackge>},
    {"ActivityRechargeInfo", Into<&ActivityClaims::ActivityRechargeInfo>},
    {"PlacementInfo", Into<&Placements::PlacementInfo>},
};

void StoreRecords(const TextMap& records) {
  for (auto& [name, json] : records) {
    // This entry is a mark and not a record; Deliver looks at it after the records are stored.
    if (name == kRefunded) continue;
    const auto* row = std::ranges::find(kRecords, name, [](auto& r) { return r.name; });
    if (row == std::end(kRecords))
      LogError("a purchase returned the unknown record " + name);
    else
      Guard("purchased record", [&] { row->store(json); });
  }
}

const std::string& UserId() { return Global<PlayerAccount>().User->Id; }

// The save file belongs to the device; other accounts' orders wait for their owner.
std::vector<PaidOrder> UnfinishedOrders(bool paid = true) {
  // A copy, so the filter leaves the save as it is, and callers can Keep or Forget orders while
  // they go through the result.
  std::vector<PaidOrder> orders = Global<LocalSave>()->paidOrders;
  std::erase_if(orders, [paid](const PaidOrder& order) {
    // With paid true, orders without a receipt are dropped; with paid false, those that have one.
    return order.user != UserId() || order.receipt.empty() == paid;
  });
  return orders;
}

void Remember(const PaidOrder& order, bool unfinished) {
  auto& orders = Global<LocalSave>()->paidOrders;
  // The old entry goes first in both cases, so keeping an order again with its receipt replaces it
  // instead of adding a second one.
  std::erase_if(orders, [&](auto& o) { return o.user == order.user && o.number == order.number; });
  if (unfinished) orders.push_back(order);
  Global<LocalSave>().Save();
}
void Keep(const PaidOrder& order) { Remember(order, true); }
void Forget(const PaidOrder& order) { Remember(order, false); }

// What the store has said since the game stopped waiting.
void TakeLateAnswers() {
  for (PaidOrder& order : UnfinishedOrders(false)) {
    const auto payment = ChannelLogic::TakeAnswer(order.number);
    // The store still has nothing to say about this order, so it stays for the next time.
    if (!payment) continue;
    order.receipt = payment->text;
    // Any answer other than Paid ends the order, as there is nothing to deliver. A paid one now
    // has its receipt and is found by the next UnfinishedOrders().
    payment->result == Payment::Paid ? Keep(order) : Forget(order);
  }
}

}  // namespace

void Purchases::Start() { Global<ServerConnection>().Renewed.Add(this, &Purchases::DeliverUnfinished); }

Task<bool> Purchases::Buy(const DRShop& row) {
  return Purchase("Shop", ChannelLogic::ProductOf(row), Utils::Game::GetGoodsPrice(row));
}

Task<bool> Purchases::Buy(const DRMonth& row) {
  return Purchase("Month", ChannelLogic::ProductOf(row), Utils::Game::GetGoodsPrice(row));
}

Task<bool> Purchases::Purchase(std::string table, StoreProduct product, std::string price) {
  // The next offer may have come under the finger of a player who goes on tapping.
  if (Global<Rewards>().JustClosed()) co_return false;
  // The player must not pay twice for what he believes has failed.
  const auto orders = UnfinishedOrders();
  // Only orders with a receipt block their product. One that the store has not answered doesn't,
  // so the player can try again.
  if (*busy_ || Contains(orders, product.GoogleID, &PaidOrder::product)) {
    OpenUITips("Tips_OrderInList", true);
    // If a purchase is under way, this delivery waits until it has ended.
    DeliverUnfinished();
    co_return false;
  }
  // Set before the first co_await, so that a second tap finds the flag while this purchase waits.
  const BusyScope busy(*busy_);
  MDEvent_PurchasesClick(product);

  const TextMap request{{"table", table}, {"id", std::to_string(product.Id)}};
  const auto number = co_await AskText({"rpc_store_order", request, true});
  if (!number) {
    MDEvent_PurchasesFailed(product, "", "order");
    co_return false;
  }

  PaidOrder order{UserId(), *number, "", product.GoogleID, product.Price};
  // Saved before the player pays: if the game ends during the payment, the number is still there
  // to ask the store about at a later start.
  Keep(order);
  const Payment payment = co_await ChannelLogic::Pay(product, *number, price);
  // The order stays in the save without a receipt, because the player may still have paid;
  // TakeLateAnswers settles it.
  if (payment.result == Payment::Unanswered) {
    MDEvent_PurchasesFailed(product, *number, "unanswered");
    co_return false;
  }
  // Here the store has said that no payment was made, so the order can go. A cancelled payment
  // shows no tip, since the player did it himself.
  if (payment.result != Payment::Paid) {
    Forget(order);
    if (payment.result == Payment::Failed) OpenUITips("Purchase_Failed", true);
    MDEvent_PurchasesFailed(product, *number, payment.result == Payment::Failed ? payment.text : "cancel");
    co_return false;
  }

  order.receipt = payment.text;
  // The receipt is saved before the server is asked, so that an order whose delivery fails can be
  // sent again.
  Keep(order);
  const Delivery delivery = co_await Deliver(order, true);
  if (delivery == Delivery::Done) MDEvent_PurchasesSucess(product, order.number, order.number);
  if (delivery == Delivery::Refunded) MDEvent_PurchasesFailed(product, order.number, "refund");
  // Pending counts as false too, though the goods may still come through DeliverLate.
  co_return delivery == Delivery::Done;
}

// An order that fails stays in the save, whatever the reason: it has been paid for.
Task<Purchases::Delivery> Purchases::Deliver(PaidOrder order, bool overlay) {
  const TextMap request{{"order", order.number}, {"receipt", order.receipt}};
  const auto answer =
      co_await AskText({.id = "rpc_store_purchase", .payload = request, .overlay = overlay, .secret = true});
  // Without an answer the order keeps its place in the save and is sent again later.
  if (!answer) co_return Delivery::Pending;
  Forget(order);
  const TextMap records = ReadTexts(*answer);
  StoreRecords(records);
  AFMD_NewUserInappurchases(order.dollars);
  // Raised after the records are stored, so listeners read the new state. A refund raises it too.
  Delivered.Raise();
  if (!records.Has(std::string(kRefunded))) co_return Delivery::Done;
  OpenUITips("Offer_Refunded", true);
  co_return Delivery::Refunded;
}

void Purchases::DeliverUnfinished() {
  // A call made while a run is still waiting for its turn adds no second one, because that run
  // will find all orders.
  if (!std::exchange(*late_, true)) Spawn(DeliverLate());
}

Task<> Purchases::DeliverLate() {
  while (*busy_) co_await NextStep();
  *late_ = false;
  // No co_await lies between the end of the wait and this line, so no other purchase can slip in.
  // The late flag is already cleared, so a call during the deliveries below starts one more run
  // after this one.
  const BusyScope busy(*busy_);
  // Must come before the loop, so that payments confirmed just now are delivered in the same run.
  TakeLateAnswers();
  for (const PaidOrder& order : UnfinishedOrders()) {
    const Delivery delivery = co_await Deliver(order, false);
    // One order that is refunded or still pending doesn't keep the others from being sent.
    if (delivery != Delivery::Done) continue;
    MDEvent_PurchasesSucessSupplement(order.product, order.number);
    OpenUITips("Tips_OrderFixedUp", true);
  }
}
