/*
 * Begins first, because the range and duration used next come from the weapon.
 */
#include "battle/projectiles/fire_cloak.h"

REGISTER(FireCloak);

void FireCloak::InitFireColak(BaseWeapon& weapon, float interval) {
  Begin(weapon);
  InitArea(range, interval);
  CallAfter(duration, [this] { DestoryThis(); });
}
