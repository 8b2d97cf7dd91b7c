// What stands in for a store's payment sheet on the desktop.
#include "platform/store_payment.h"
#include "ui/framework/screen.h"

struct DataUITestPurchase : Utils::UIParameter::UITestPurchase {};
using ControllerUITestPurchase = CopyController<DataUITestPurchase, Utils::UIParameter::UITestPurchase>;

class UITestPurchase : public UIDisplay<DataUITestPurchase> {
 public:
  void OnRefreshView(const std::any&) override { SetTextEx(price, DisplayData->price); }
  // The callback runs before the sheet closes. Nothing else in this screen calls it, so closing
  // the sheet in another way reports no purchase from here.
  void OnClickTestBuy() {
    DisplayData->OnBuy();
    CloseSelf();
  }

  Ref<Label> price;
  DESCRIBE(price)
  ACTIONS(OnClickTestBuy)
};
SCREEN(UITestPurchase, [] { return Utils::UIParameter::UITestPurchase{.price = "$4.99"}; });
