#pragma once
// The numbers of a hero's weapon as the level-up panel shows them, with what the next level adds.
#include <string>
#include <vector>

#include "data/heroes/base_weapon_ui_attr_type.h"
#include "util/table.h"

struct BaseWeaponAttrForUIData;
struct DRRole;
struct DRRoleSkin;

struct WeaponNumber {
  BaseWeaponUIAttrType type{};
  float base = 0;   // of the weapon by itself
  float added = 0;  // by levels, studies, skin, gems and gear
  float next = 0;   // the gain of the next level
  float Value() const { return base + added; }
  std::string Format(float number) const;  // one decimal, whole numbers without; cooldowns have two
  // The difference of the two as they are written, so that the player's sum is right.
  std::string FormatGain(float from, float to) const;

 private:
  int Decimals() const;
};

// What a hero brings into every fight beside his level.
struct SharedPower {
  int32_t attack = 0;  // of equipment and everything else that counts for all heroes
  float bonus = 0;     // the share by which gems, talents and the like raise the whole
  Row<DRRoleSkin> skin{};
  float stars = 0;  // the share by which the handbook raises his weapon's damage
  IntList gems{};   // the skill values of those that are made for him
  // What raises the hits of his weapon's element: first by an amount, then by a share.
  float elementFlat = 0, elementShare = 0;
};
SharedPower PowerOf(const DRRole& role);

std::vector<WeaponNumber> WeaponNumbersOf(const DRRole& role, int32_t level, const SharedPower& shared,
                                          const BaseWeaponAttrForUIData& weapon);
