#pragma once
// Buying with real money:
//
//   const bool bought = co_await Global<Purchases>().Buy(*row);
//
// The server first checks that the goods can be delivered, then the player pays, then the server grants and
// returns the changed records. What it grants opens the award pop-up by itself unless the screen holds it.
// An order stays in the local save until the server has answered, and is sent again when the line is back or
// at the next login; the server grants it once. If the store is silent for a minute, the player can buy other
// things, and this one is delivered when it speaks. The server's side is in localserver/store.h.
#include "data/core/global.h"
#include "data/player/save_data.h"
#include "platform/store_products.h"

// Beside the changed records, the server's answer has this when the offer had ended before the payment came,
// and its price has been returned in diamonds.
inline constexpr std::string_view kRefunded = "Refunded";

class Purchases : public Feature {
 public:
  // True when the goods have arrived and the records are stored. False when the player cancelled, or after a
  // failure or refund, which he has been told. Gift packs and limited gifts name their shop row.
  Task<bool> Buy(const DRShop& row);
  Task<bool> Buy(const DRMonth& row);

  Event<> Delivered;  // after each purchase, also a late one

  void DeliverUnfinished();  // the login data is complete, all has been read again, or the store has spoken
  void Start() override;

 private:
  Task<bool> Purchase(std::string table, StoreProduct product, std::string price);
  ENUM(Delivery, Pending, Refunded, Done);
  Task<Delivery> Deliver(PaidOrder order, bool overlay);
  Task<> DeliverLate();

  PerLogin<bool> busy_{false};  // one purchase at a time
  PerLogin<bool> late_{false};  // DeliverLate waits for its turn
};
