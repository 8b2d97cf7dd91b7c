#pragma once
// The screen of the resident activity, with a tab for each of its four tracks.
#include "data/main/main_screen.h"
#include "framework/action.h"

namespace Utils::UIParameter {

struct UIResidentActivity {
  Action<PageType, int32_t> Skip;  // leads to where a step is reached, see MainScreen::Jump
};

}  // namespace Utils::UIParameter
