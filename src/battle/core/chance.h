#pragma once
// Random decisions of a battle. `chance` is a fraction. A chance of 0 draws no random number.
#include "battle/core/factors.h"
#include "util/random.h"

inline bool Rolls(float chance) { return chance > 0 && Utils::Fight().Chance(chance); }
// Rounds the chance up to a whole percent.
inline bool RollsPercent(float chance) { return chance > 0 && Utils::Probability(Ceil(chance * 100), 100); }
