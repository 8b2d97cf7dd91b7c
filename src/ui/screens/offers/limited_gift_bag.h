#pragma once
// The pop-up that presents limited gifts one after another.
#include <vector>

#include "ui/framework/action.h"

namespace Utils::UIParameter {

struct UILimitedGiftBag {
  std::vector<int32_t> giftlist;  // gift ids, in the order shown
  int32_t index = 0;
  Action<> UpdataPage;
};

}  // namespace Utils::UIParameter
