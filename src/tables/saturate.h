#pragma once
// Narrows a wide result to the game's 32 bits without wrapping around: Saturate(int64_t(price) * count).
#include <algorithm>
#include <cstdint>

// Fractions are cut off, and NaN gives 0.
template <class Number>
constexpr int32_t Saturate(Number value) {
  return value != value ? 0 : int32_t(std::clamp<double>(double(value), INT32_MIN, INT32_MAX));
}
