#pragma once
// The screens that host the pages of a draw activity and of a festival.
#include "framework/enumerations/activities.h"

namespace Utils::UIParameter {

struct UINewActivity {
  Const::TableDefine::FestivalActivityType type{};  // the page shown first
  Const::TableDefine::ActivityType actType = Const::TableDefine::ActivityType::Gacha;
};

struct UIFestivalActivity {
  Const::TableDefine::FestivalActivityType type = Const::TableDefine::FestivalActivityType::SignIn;
};

}  // namespace Utils::UIParameter
