#pragma once
// The list of the limited gifts that are on offer.
#include "framework/table_enumerations.h"
#include "ui/framework/action.h"

namespace Utils::UIParameter {

struct UILimitedPacksList {
  Const::TableDefine::LimitGiftsType type = Const::TableDefine::LimitGiftsType::Normal;
  Action<> UpdatePage;
};

}  // namespace Utils::UIParameter
