#pragma once
// Chances that the battle rounds up to whole percents.
#include "battle/core/factors.h"
#include "util/random.h"

// `chance` is a fraction. A chance of 0 draws no random number.
inline bool RollsPercent(float chance) { return chance > 0 && Utils::Probability(Ceil(chance * 100), 100); }
