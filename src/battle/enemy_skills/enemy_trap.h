#pragma once
// A patch that an enemy's projectile or bomb leaves behind. It hurts the hero's side for a while.
#include "battle/projectiles/damage_custom.h"

class EnemyTrap : public DamageArea {
 public:
  float DestoryTime = 3;  // seconds
  float Range = 1;        // diameter
  float DmgRatio = 1;     // share of its creator's damage
  float DmgInerval = 0.1f;

  static void Lay(BaseWeapon& skill, std::string_view res, Vec2 at, int32_t dmg);  // takes one from the pool
  void InitTrap(BaseWeapon& skill, int32_t dmg);

 protected:
  void CustomUpdate(float seconds) override;
  DESCRIBE_MORE(DamageArea, DestoryTime, Range, DmgRatio, DmgInerval)
};
