#pragma once
// What the screens share whose steps are reached by paying: the three-day streak, the newcomers' top-ups and
// the cumulative recharge.
#include "data/main/main_screen.h"
#include "data/player/functions.h"
#include "data/player/red_dots.h"
#include "framework/enumerations/functions.h"
#include "ui/framework/screen.h"

inline constexpr int32_t kJumpToShop = 2;  // a number that MainScreen::UIMainSkip knows

inline void LeaveForShop(LogicUIBase& screen) {
  Global<MainScreen>().Skip.Raise({PageType::Shop});
  screen.CloseSelf();
}

// The entry disappears with the last step.
inline void AfterStepClaim(RedDotType dot, Const::TableDefine::Function entry) {
  UpdateRedHot(dot);
  Global<Functions>().RefreshFuncUnlock.Raise(entry, 0);
}
