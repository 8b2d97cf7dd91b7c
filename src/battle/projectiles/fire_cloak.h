#pragma once
// The ring of fire that a fire cloak leaves where it was cast. It burns at an interval for the weapon's
// duration. Heroes and enemies both use it.
#include "battle/projectiles/damage_custom.h"

class FireCloak : public DamageArea {
 public:
  void InitFireColak(BaseWeapon& weapon, float interval);
  DESCRIBE_MORE(DamageArea)
};
