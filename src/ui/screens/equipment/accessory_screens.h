#pragma once
// The parameters of the screens behind the accessory slots. Slots count from 1.
#include "data/equipment/piece_models.h"

namespace Utils::UIParameter {

struct UIAccessoryInfor {
  AccessoryPtr model;
  bool OnlyShow = false;  // no buttons
};

// Lists what may go into a slot.
struct UIAcceReplace {
  int32_t slot = 1;
};

}  // namespace Utils::UIParameter
