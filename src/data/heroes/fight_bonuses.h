#pragma once
// What gems, talents, lords, skins, chips and the like bring into every battle, beside the heroes themselves.
#include "framework/base.h"

struct FightBonuses {
  IntList skills;      // rows of SkillValue; repeats count
  IntFloatMap values;  // SkillValue.Type → value, without a row
  float Total(int32_t type) const;
};

FightBonuses GetFightBonuses();
