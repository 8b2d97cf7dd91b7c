/*
 * Asks for a payment and hands back the store's answer, which travels through the device's Secrets
 * instead of a waiting task. StoreAnswered writes it under its order, and TakeAnswer removes it;
 * AskStore merely looks once in each step. An answer that comes too late, or in a later run, can
 * therefore still be fetched by its order. On the channel Editor a window asks instead and nothing
 * is stored.
 */
#include "platform/store_payment.h"

#include "engine/services/settings.h"
#include "framework/open_ui.h"
#include "platform/channel_player.h"
#include "platform/native_bridge.h"
#include "protocol/flat_json.h"

namespace {

constexpr double kPatience = 60;  // seconds in which the game runs; it mostly rests behind the store's sheet

// On the device, since the order may belong to an account that logs in only after a restart.
std::string AnswerTo(const std::string& order) { return "StoreAnswer " + order; }

Task<Payment> AskOnDesktop(std::string order, std::string price) {
  // Shared with the button's callback, so the flag stays valid for whichever of the two lives
  // longer.
  const auto agreed = std::make_shared<bool>(false);
  const Utils::UIParameter::UITestPurchase question{
      price, {App::Current().Lifetime(), [agreed] { *agreed = true; }}};
  co_await Utils::UI::OpenUI("UITestPurchase", question, "Top").Closed();
  co_return *agreed ? Payment{Payment::Paid, "test-" + order} : Payment{};
}

Task<Payment> AskStore(std::string product, std::string order) {
  CallHost("Pay", {product, order});
  // After 60 seconds the order is reported as Unanswered, not as failed: its answer may still
  // arrive and then waits in Secrets.
  for (const double latest = Now().real + kPatience; Now().real < latest;) {
    if (const auto answer = ChannelLogic::TakeAnswer(order)) co_return *answer;
    co_await NextStep();
  }
  co_return Payment{Payment::Unanswered, ""};
}

}  // namespace

Task<Payment> ChannelLogic::Pay(StoreProduct product, std::string order, std::string price) {
  if (OnChannel(PlatformType::Editor)) return AskOnDesktop(order, price);
  SetPayProduct(product.GoogleID, product.Name, order);
  return AskStore(product.GoogleID, order);
}

std::optional<Payment> ChannelLogic::TakeAnswer(const std::string& order) {
  auto& device = App::State<engine::Secrets>();
  if (!device.Has(AnswerTo(order))) return std::nullopt;
  Payment answer;
  engine::ReadRecord(device.Get(AnswerTo(order), ""), answer);
  // Removed and saved before the answer is returned, so an order yields its payment once; asking
  // again gives nullopt. The record is read first, so one that cannot be read stays stored.
  device.Remove(AnswerTo(order));
  device.Save();
  return answer;
}

void ChannelLogic::StoreAnswered(Payment::Result result, const std::string& json) {
  const TextMap answer = ReadTexts(json);
  auto& device = App::State<engine::Secrets>();
  // A second answer to the same order replaces one that has not been taken yet.
  device.Set(AnswerTo(answer.Get("order")), engine::WriteRecord(Payment{result, answer.Get("text")}));
  // Saved before the player object is told, so that it can take the answer at once.
  device.Save();
  ChannelPlayer::Current().StoreAnswered();
}
