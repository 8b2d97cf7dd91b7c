#pragma once
// The numbers of a hero's weapon as the level-up panel shows them, with what the next level adds.
#include <string>
#include <vector>

#include "data/heroes/base_weapon_ui_attr_type.h"

struct BaseWeaponAttrForUIData;
struct DRRole;

struct WeaponNumber {
  BaseWeaponUIAttrType type{};
  float base = 0, fromLevels = 0;
  float next = 0;  // the gain of the next level
  float Value() const { return base + fromLevels; }
  std::string Format(float number) const;  // one decimal; whole numbers without, except for cooldowns
};

// `playerAtk` is what equipment and everything else add to the hero's own attack.
std::vector<WeaponNumber> WeaponNumbersOf(const DRRole& role, int32_t level, int32_t playerAtk,
                                          const BaseWeaponAttrForUIData& weapon);
