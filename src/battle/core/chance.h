#pragma once
// Random decisions of a battle. `chance` is a fraction. A chance of 0 draws no random number.
#include "battle/core/factors.h"
#include "util/random.h"

inline bool Rolls(float chance) { return chance > 0 && Utils::Fight().Chance(chance); }

// The whole percent from which a fraction counts, so 0.125 gives 13.
inline int32_t WholePercent(float fraction) {
  constexpr float kRounding = 1e-3f;  // 0.3f * 100 is a little more than 30
  return Ceil(fraction * 100 - kRounding);
}
inline bool RollsPercent(float chance) { return chance > 0 && Utils::Probability(WholePercent(chance), 100); }
