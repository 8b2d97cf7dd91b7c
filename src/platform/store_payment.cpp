#include "platform/store_payment.h"

#include "framework/open_ui.h"
#include "platform/native_bridge.h"
#include "platform/sdk_receive.h"

namespace {

Task<Payment> AskOnDesktop(std::string order, std::string price) {
  const auto agreed = std::make_shared<bool>(false);
  const Utils::UIParameter::UITestPurchase question{
      price, {App::Current().Lifetime(), [agreed] { *agreed = true; }}};
  co_await Utils::UI::OpenUI("UITestPurchase", question, "Top").Closed();
  co_return *agreed ? Payment{Payment::Paid, "test-" + order} : Payment{};
}

}  // namespace

Task<Payment> ChannelLogic::Pay(StoreProduct product, std::string order, std::string price) {
  if (OnChannel(PlatformType::Editor)) return AskOnDesktop(order, price);
  SetPayProduct(product.GoogleID, product.Name, order);
  Task<Payment> payment = App::State<NativeAnswers>().payment.Wait();
  CallHost("Pay", {product.GoogleID, order});
  return payment;
}
