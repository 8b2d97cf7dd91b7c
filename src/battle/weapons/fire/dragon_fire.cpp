/*
 * A stream waits, strikes everything inside its collider once, then lingers as mere art. Each blow
 * may add explosions, a stun and the weapon's hit buffs, and once all blows have fallen, the dead
 * may send lightning through the weapon. A meteor waits, blasts once where it lies and is gone.
 */
#include "battle/weapons/fire/dragon_fire.h"

#include "battle/actors/atkable.h"
#include "battle/core/chance.h"
#include "battle/weapons/fire/dragon_fire_weapon.h"

REGISTER(DragonFire);
REGISTER(DragonFireMeteor);

void DragonFire::InitData(DragonFireWeapon& breathed_by) {
  weapon = breathed_by;
  Begin(breathed_by, false);
  object().SetLocalScale({range, 1});  // cards widen the stream; it always crosses the field
  Spawn(Burn());
}

Task<> DragonFire::Burn() {
  co_await Wait(DmgDelay);
  Hit();
  // DestroyTime counts from the start, not from the hit: with the defaults, 0.25 + 2.75 = 3
  // seconds.
  co_await Wait(DestroyTime - DmgDelay);
  DestoryThis();
}

void DragonFire::Hit() {
  const Hits victims = Inside(*GetCollider2D());
  for (IAtkable* victim : victims) Hit(*victim);
  // Afterwards, or the lightning would leap to somebody whom this stream is about to kill.
  for (IAtkable* victim : victims)
    if (victim->AsEnemy() && victim->IsDead && Rolls(weapon->LightningChance))
      weapon->SpawnFrieMeteor(victim->ActorPosCache);
}

void DragonFire::Hit(IAtkable& victim) {
  // Kept from before the blow, so that both explosions lie where the victim was struck, whatever
  // the blow does to it.
  const Vec2 at = victim.ActorPosCache;
  // Asked before the blow, because death puts out the fire.
  const bool explodes = weapon->FireDragonHitFireExplode && HasBuff(victim, BuffType::Burn);
  DamageEvent(victim);
  // Rolled for each victim, so one stream over five enemies can explode up to five times.
  if (Rolls(weapon->FireDragonExplodeChance))
    Blast(at, weapon->FireDragonExplodeRange, weapon->Part(weapon->FireDragonExplodeDmgRate),
          {.hooks = true, .effect = &weapon->FireDragonExplodeRes});
  if (weapon->FireDragonDizzy) Afflict(victim, weapon->dizzy_buff_id, weapon.Get());
  if (explodes)
    Blast(at, weapon->FireDragonHitFireExplodeRange, weapon->Share(weapon->FireDragonHitFireExplodeDmgRate),
          {.effect = &weapon->FireDragonHitFireExplodeRes});
  weapon->hitBuffs.Apply(victim, weapon.Get());
}

void DragonFireMeteor::InitHandSword(DragonFireWeapon& dropped_by) {
  Begin(dropped_by);
  Spawn(Fall(dropped_by));
}

Task<> DragonFireMeteor::Fall(Ref<DragonFireWeapon> weapon) {
  co_await Wait(explode_delay);
  Blast(Position(), weapon->MeteorRange, weapon->Share(weapon->LightningDmgRate));
  DestoryThis();
}
