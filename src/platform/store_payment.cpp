#include "platform/store_payment.h"

#include "framework/open_ui.h"
#include "platform/channel_player.h"
#include "platform/native_bridge.h"
#include "protocol/flat_json.h"

namespace {

constexpr double kPatience = 60;  // seconds in which the game runs; it mostly rests behind the store's sheet

struct StoreAnswers {
  engine::OrderedMap<std::string, Payment> all;  // by order
};

Task<Payment> AskOnDesktop(std::string order, std::string price) {
  const auto agreed = std::make_shared<bool>(false);
  const Utils::UIParameter::UITestPurchase question{
      price, {App::Current().Lifetime(), [agreed] { *agreed = true; }}};
  co_await Utils::UI::OpenUI("UITestPurchase", question, "Top").Closed();
  co_return *agreed ? Payment{Payment::Paid, "test-" + order} : Payment{};
}

Task<Payment> AskStore(std::string product, std::string order) {
  CallHost("Pay", {product, order});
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
  auto& answers = App::State<StoreAnswers>().all;
  if (!answers.Has(order)) return std::nullopt;
  const Payment answer = answers.Get(order);
  answers.Erase(order);
  return answer;
}

void ChannelLogic::StoreAnswered(Payment::Result result, const std::string& json) {
  const TextMap answer = ReadTexts(json);
  App::State<StoreAnswers>().all.Set(answer.Get("order"), {result, answer.Get("text")});
  ChannelPlayer::Current().StoreAnswered();
}
