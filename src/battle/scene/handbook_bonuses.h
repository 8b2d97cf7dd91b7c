#pragma once
// What the player's handbook gives in battle: extra damage against kinds of enemies, bonuses for weapons, and
// weapons that the player has banned from the offers.
#include "battle/battle.h"

class HandbookBonuses {
 public:
  static constexpr int32_t kEveryWeapon = -1;

  void InitIllustratedHandbook();

  float HandbookEnemyDmgUp(int32_t guideListId) const { return enemy_damage_.Get(guideListId); }
  // Weapon id or kEveryWeapon → PassiveType → bonus.
  engine::OrderedMap<int32_t, IntFloatMap> WeaponAttriUpBookMap;
  IntList BanWeapons;
  bool isBanWeapon(int32_t weaponId) const;
  bool isBanPassiveWeapon(int32_t weaponId) const;  // it only serves a banned weapon

 private:
  IntFloatMap enemy_damage_;
};
