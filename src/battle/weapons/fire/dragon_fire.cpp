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
  for (IAtkable* victim : Inside(*GetCollider2D())) Hit(*victim);
  co_await Wait(DestroyTime - DmgDelay);
  DestoryThis();
}

void DragonFire::Hit(IAtkable& victim) {
  const Vec2 at = victim.ActorPosCache;
  DamageEvent(victim);
  if (Rolls(weapon->FireDragonExplodeChance))
    Blast(at, weapon->FireDragonExplodeRange, weapon->Part(weapon->FireDragonExplodeDmgRate),
          {.hooks = true, .effect = &weapon->FireDragonExplodeRes});
  if (weapon->FireDragonDizzy) Afflict(victim, weapon->dizzy_buff_id, weapon.Get());
  if (weapon->FireDragonHitFireExplode && HasBuff(victim, BuffType::Burn))
    Blast(at, weapon->FireDragonHitFireExplodeRange, weapon->Share(weapon->FireDragonHitFireExplodeDmgRate),
          {.effect = &weapon->FireDragonHitFireExplodeRes});
  weapon->hitBuffs.Apply(victim, weapon.Get());
  if (victim.IsDead && Rolls(weapon->LightningChance)) weapon->SpawnFrieMeteor(at);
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
