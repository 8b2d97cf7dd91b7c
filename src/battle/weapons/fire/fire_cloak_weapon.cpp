/*
 * Emits a burning ring where the weapon stands, pulsing at the current level's interval, and
 * quickens its owner.
 */
#include "battle/weapons/fire/fire_cloak_weapon.h"

#include "battle/actors/actor_base.h"
#include "battle/projectiles/fire_cloak.h"

REGISTER(FireCloakData);
REGISTER(FireCloakWeapon);

namespace {
constexpr float kOwnerSpeedFactor = 1.1f;
}  // namespace

void FireCloakWeapon::Emitter() {
  Emit<FireCloak>(ResName(), Position(), [this](FireCloak& ring) { ring.InitFireColak(*this, Interval); });
}

// Assigned, so repeating it still leaves 1.1.
void FireCloakWeapon::SpecialEffect1() { owner()->ModifySpeed = kOwnerSpeedFactor; }
