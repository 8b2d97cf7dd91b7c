#pragma once
// The pop-up that describes a level before the fight: the selected level, or a fight cell of the ruins.
#include <cstdint>

struct DataUILevelInfoPage {
  int32_t ruins_cellPosId = 0;  // 0: the selected normal level
  bool ruinsIsShowEnterButton = true;
};
