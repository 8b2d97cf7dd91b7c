#pragma once
// Switches in the bits of one number, as the player's save keeps them.
#include <cstdint>

class MaskCale {
 public:
  int32_t MaskValue() const { return mask_; }
  void InitMask(int32_t value) { mask_ = value; }
  void AddMask(int32_t bits) { mask_ |= bits; }
  void DelMask(int32_t bit) {  // one bit at a time: several are turned over if any of them is set
    if (GetBits(bit)) mask_ ^= bit;
  }
  bool GetInfo(int32_t bits) const { return GetBits(bits == 0 ? mask_ : bits); }  // 0: is any set?
  void Reset() { mask_ = 0; }

 private:
  bool GetBits(int32_t bits) const { return (mask_ & bits) > 0; }
  int32_t mask_ = 0;
};
