#pragma once
// Which kinds of rewards or progress came in and are still to be shown.
#include <cstdint>

class ReceiveInfo {
 public:
  enum Mask : int32_t { LevelUpMask = 1, GemsMask = 2, GoldMask = 4, MaskExp = 8, PowerMask = 16 };
  bool Immediately = false;  // they are shown at once, so nothing is noted down

  void AddMask(int32_t mask) {
    if (!Immediately) RecieveMask |= mask;
  }
  void DelMask(int32_t mask) { RecieveMask &= ~mask; }
  bool GetInfo(int32_t mask) const { return mask ? RecieveMask & mask : RecieveMask; }  // 0: any
  void Reset() { *this = {}; }

 private:
  int32_t RecieveMask = 0;
};
