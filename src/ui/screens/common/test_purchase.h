#pragma once
// What stands in for a store's payment sheet on the desktop.
#include "ui/framework/action.h"

namespace Utils::UIParameter {
struct UITestPurchase {
  std::string price;
  Action<> OnBuy;
};
}  // namespace Utils::UIParameter
