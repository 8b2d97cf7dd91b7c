#pragma once
// Lets the player pay for a product in the platform's store. The desktop has none: it asks a plain question
// and takes no money. Screens call Global<Purchases>().Buy(row), not this.
#include <optional>

#include "framework/action.h"
#include "platform/store_products.h"

struct Payment {
  ENUM(Result, Paid, Cancelled, Failed, Unanswered);
  using enum Result;
  Result result = Cancelled;
  std::string text;  // the store's receipt, or why it failed
  DESCRIBE(result, text)
};

namespace ChannelLogic {

// `order` is the game server's number for this purchase, `price` the text that the player has seen.
Task<Payment> Pay(StoreProduct product, std::string order, std::string price);

// What the store has said about an order. It may speak when Pay no longer waits, or after a restart; the
// device keeps it until it is taken.
std::optional<Payment> TakeAnswer(const std::string& order);
void StoreAnswered(Payment::Result result, const std::string& json);  // {"order": …, "text": …}

}  // namespace ChannelLogic

namespace Utils::UIParameter {
struct UITestPurchase {  // stands in for the payment sheet on the desktop
  std::string price;
  Action<> OnBuy;
};
}  // namespace Utils::UIParameter
