#pragma once
// Which kinds of rewards or progress came in and are still to be shown.
#include "framework/storage/mask_cale.h"

class ReceiveInfo : public MaskCale {
 public:
  enum Mask : int32_t { LevelUpMask = 1, GemsMask = 2, GoldMask = 4, MaskExp = 8, PowerMask = 16 };
  bool Immediately = false;  // they are shown at once, so nothing is noted down

  void AddMask(int32_t mask) {
    if (!Immediately) MaskCale::AddMask(mask);
  }
  void Reset() { *this = {}; }
};
