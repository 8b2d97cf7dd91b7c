#pragma once
// The screen that raises a wall lord's class. Its neighbour UIWallLordRankList takes no parameter: it lists
// the classes and tells the story of WallLords::CurChooseLordID.
#include "framework/action.h"

namespace Utils::UIParameter {

struct UIWallLordClass {
  int32_t LordID = 0;
  Action<> UpdateLordCallBack{};  // after each new class
};

}  // namespace Utils::UIParameter
