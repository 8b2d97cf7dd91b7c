#pragma once
// What the player's handbook gives in battle: extra damage against kinds of enemies, bonuses for weapons, and
// weapons that the player has banned from the offers.
#include "battle/battle.h"

class HandbookBonuses {
 public:
  void InitIllustratedHandbook();

  float HandbookEnemyDmgUp(int32_t guideListId) const { return enemy_damage_.Get(guideListId); }
  engine::OrderedMap<int32_t, IntFloatMap> WeaponAttriUpBookMap;  // see Handbooks::StarsOfWeapons
  IntList BanWeapons;
  bool isBanWeapon(int32_t weaponId) const;
  bool isBanPassiveWeapon(int32_t weaponId) const;  // it only serves a banned weapon

 private:
  IntFloatMap enemy_damage_;
};
