#pragma once
// Float to integer conversions of the damage formulas. All saturate: critical hits multiply by ten, and an
// overflow would turn damage into healing.
#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>

// Drops the fraction. NaN gives 0.
template <std::integral Int = int32_t, std::floating_point Real>
constexpr Int Trunc(Real value) {
  using Limits = std::numeric_limits<Int>;
  if (value >= Real(Limits::max())) return Limits::max();
  if (value <= Real(Limits::min())) return Limits::min();
  return value == value ? Int(value) : 0;
}
template <std::integral Int = int32_t, std::floating_point Real>
Int Ceil(Real value) {
  return Trunc<Int>(std::ceil(value));
}

// factor × value in single precision, as an integer of the value's type.
template <std::integral Int>
Int MulTrunc(float factor, Int value) {
  return Trunc<Int>(factor * float(value));
}
template <std::integral Int>
Int MulCeil(float factor, Int value) {
  return Ceil<Int>(factor * float(value));
}

// Rounded: a small number loses a share of a few percent when its fraction is dropped.
template <std::integral Int>
Int MulRound(float factor, Int value) {
  return Trunc<Int>(std::round(factor * float(value)));
}

template <std::integral Int>
constexpr Int AddSaturated(Int a, Int b) {
  Int sum = 0;
  if (!__builtin_add_overflow(a, b, &sum)) return sum;
  return b > 0 ? std::numeric_limits<Int>::max() : std::numeric_limits<Int>::min();
}
