#pragma once
// A pop-up that lists the rewards of one row of the table ActivityReward.
#include <cstdint>

namespace Utils::UIParameter {
struct UIActivityReward {
  int32_t tableID = 0;
};
}  // namespace Utils::UIParameter
