#pragma once
// The screen that shows one gem and lets the player set it.
#include <cstdint>

namespace Utils::UIParameter {

struct UIGemInlay {
  int32_t tid = 0;        // the gem's item id
  bool isTipsUI = false;  // only its card
  bool isCanEquip = false;
};

}  // namespace Utils::UIParameter
