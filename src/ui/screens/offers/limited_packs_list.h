#pragma once
// The list of the limited gifts that are on offer.
#include "framework/action.h"
#include "framework/enumerations/shop.h"

namespace Utils::UIParameter {

struct UILimitedPacksList {
  Const::TableDefine::LimitGiftsType type = Const::TableDefine::LimitGiftsType::Normal;
  Action<> UpdatePage;
};

}  // namespace Utils::UIParameter
