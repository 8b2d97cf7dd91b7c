/*
 * Each firing that passes the emitter check puts one damage object around the enemy and turns it
 * at a steady rate. The object hangs on the weapon's own object, so it travels with the enemy, and
 * its own update turns it and decides when it ends.
 */
#include "battle/enemy_skills/enemy_damage_prefab.h"

#include "battle/actors/actor_base.h"
#include "util/random.h"

REGISTER(EnemyDamagePrefabData);
REGISTER(EnemyDamagePrefabWeapon);
REGISTER(EnemyDamagePrefabEffect);

void EnemyDamagePrefabWeapon::Shoot(float skillTime) {
  if (!CanEmitter()) return;
  SyncDamage();
  EnemyBaseWeapon::Shoot(skillTime);
  Emit<EnemyDamagePrefabEffect>(ResName(), Position(), [this](EnemyDamagePrefabEffect& sweep) {
    sweep.object().SetParent(&object(), false);
    sweep.object().SetLocalPosition({});
    sweep.InitData(*this);
    Keep(sweep);
  });
}

void EnemyDamagePrefabEffect::InitData(EnemyDamagePrefabWeapon& weapon) {
  Begin(weapon);
  SetActorType(false);
  SetPierce(Pierce::Template());
  rotAngle = weapon.data->RotAngle;
  curAngle = 0;
  // An angle of 180 over a duration of 2 gives 90 degrees a second. Without a duration the speed
  // is set to 0 instead of dividing by zero.
  _speed = duration > 0 ? rotAngle / duration : 0;
  object().SetLocalAngle(-Utils::Fight().Range(0.0f, 180.0f));
  weapon.PlayContinueSound();
}

void EnemyDamagePrefabEffect::CustomUpdate(float seconds) {
  if (parent && parent->IsTimeStop()) return;  // it hangs on a frozen enemy
  const float turn = speed() * seconds;
  curAngle += turn;
  object().SetLocalAngle(object().LocalAngle() - turn);
  // Without a positive speed the angle would never be reached, so that ends the sweep too.
  if (curAngle > rotAngle || speed() <= 0 || !owner || owner->IsDead) Finish();
}

void EnemyDamagePrefabEffect::OnEnd() {
  if (parent) parent->StopContinueSound();
}
