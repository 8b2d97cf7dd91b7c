#pragma once
// The screen that sells the month cards of one kind, pays out their daily rewards and offers gifts for
// videos.
#include "framework/action.h"
#include "framework/enumerations/shop.h"

namespace Utils::UIParameter {

struct UIRecruitPrivilege {
  Const::TableDefine::MonthCardType type = Const::TableDefine::MonthCardType::Role;
  Action<> UpdatePage{};  // a video gift has been taken
};

}  // namespace Utils::UIParameter
