#pragma once
// The screen that hosts the pages of a draw activity.
#include "framework/table_enumerations.h"

namespace Utils::UIParameter {

struct UINewActivity {
  Const::TableDefine::FestivalActivityType type{};  // the page shown first
  Const::TableDefine::ActivityType actType = Const::TableDefine::ActivityType::Gacha;
};

}  // namespace Utils::UIParameter
