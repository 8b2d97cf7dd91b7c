#include "battle/projectiles/fire_cloak.h"

REGISTER(FireCloak);

void FireCloak::InitFireColak(BaseWeapon& weapon, float interval) {
  Begin(weapon);
  InitArea(range, interval);
}

void FireCloak::LateStep(float seconds) {
  DamageArea::LateStep(seconds);
  duration -= seconds;
  if (duration <= kFrameRounding) DestoryThis();
}
