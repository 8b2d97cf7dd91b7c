/*
 * Lights one fire for each launch, marks it as the enemy's and hands it the time between burns.
 */
#include "battle/enemy_skills/enemy_fire_cloak_weapon.h"

#include "battle/projectiles/fire_cloak.h"

REGISTER(EnemyFireCloakData);
REGISTER(EnemyFireCloakWeapon);

void EnemyFireCloakWeapon::Emitter() {
  if (!data || !CanEmitter()) return;
  ReportUse();
  PlayContinueSound();
  Emit<FireCloak>(ResName(), Position(), [this](FireCloak& fire) {
    fire.SetActorType(false);
    fire.InitFireColak(*this, data->Interval);
  });
}
