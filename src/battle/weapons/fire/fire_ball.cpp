/*
 * A ball hovers with its collider off until Init launches it. Its first hit scatters the sparks;
 * an ordinary ball explodes only then, a greater one at each hit. DeadExplode blasts at once and
 * merely lingers afterwards.
 */
#include "battle/weapons/fire/fire_ball.h"

#include "battle/weapons/fire/fire_ball_weapon.h"

REGISTER(FireBall);
REGISTER(DeadExplode);

void FireBall::Hover() {
  object().PointRight(kUp);
  GetCollider2D()->SetEnabled(false);
}

void FireBall::Init(FireBallWeapon& thrown_by, Vec2 direction) {
  weapon = thrown_by;
  // The radius is fixed at the throw, whereas the damage is worked out at the explosion.
  ExporRange = thrown_by.ExplodeRange();
  Launch(thrown_by, direction, {.jitter = true});
  GetCollider2D()->SetEnabled(true);
}

void FireBall::HitEvent(IAtkable& victim) {
  DamageEvent(victim);
  if (FirstHit()) {
    for (int32_t i = 0; i < weapon->divisionAmount; ++i)
      weapon->SecondaryShoot(Scatter(i), Position(), victim);
    if (!weapon->enable_yan_bao_shu) Explode();
  }
  weapon->hitBuffs.Apply(victim, weapon.Get());
  if (weapon->enable_yan_bao_shu) Explode();
}

void FireBall::Explode() {
  const int32_t dmg = weapon->OfAttack(weapon->fireBallExplodeDmgFactor, weapon->fireBallExplodeDmgParam);
  // Both strikes carry the full damage: at 40, each deals 40 before any change by the victim.
  if (weapon->enable_fire_explode)
    OverlapCircleDamage(Position(), ExporRange, dmg, {.buff = weapon->fire_explode_buff_id});
  Blast(Position(), ExporRange, dmg, {.buff = weapon->enable_fire_buff ? weapon->fire_buff_id : 0});
}

void DeadExplode::InitData(FireBallWeapon& weapon) {
  Begin(weapon);
  Blast(Position(), weapon.ExplodeRange(), weapon.ExplodeDmg());
  Spawn(EndAfter(destoryTime));
}
