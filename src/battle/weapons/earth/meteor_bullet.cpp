#include "battle/weapons/earth/meteor_bullet.h"

#include "battle/actors/atkable.h"
#include "battle/core/chance.h"
#include "battle/core/factors.h"
#include "battle/weapons/earth/meteor_weapon.h"
#include "util/contains.h"

REGISTER(MeteorBullet);
REGISTER(MeteorSmallBullet);

void MeteorBullet::InitHandSword(MeteorWeapon& called_by) {
  weapon = called_by;
  Begin(called_by, false);
  hurt = HurtAttriData{.NotUseWeaponHitback = called_by.MeteorHitback,
                       .BeatBackPower = 1,
                       .KnockBack = called_by.MeteorHitbackValue};
  Spawn(Fall());
}

Task<> MeteorBullet::Fall() {
  co_await Wait(explode_delay);
  Explode();
  DestoryThis();
}

void MeteorBullet::Explode() {
  PlayerExplosionEffect(Position(), weapon->ExplodeRange());
  const Hits centre = Around(Position(), weapon->center_range);
  for (IAtkable* victim : centre) MeteorHit(*victim, weapon->Share(1 + weapon->centerDmgUp));
  for (IAtkable* victim : Around(Position(), weapon->ExplodeRange()))
    if (!Contains(centre, victim)) MeteorHit(*victim, weapon->damage());
  if (weapon->MeteorFire) weapon->SpawnFire(Position());
}

void MeteorBullet::MeteorHit(IAtkable& victim, int32_t dmg) {
  Prolong(victim, ActorAttribute::VertigoDurationUp, weapon->dizzy_timeup);
  Afflict(victim, weapon->dizzy_buff_id, weapon.Get());
  dmg = Against(victim, BuffType::Freeze, weapon->MeteorIceDmgUpRate, dmg);
  DamageEvent(victim, dmg);
  if (weapon->HasMeteorFireBuffChance > 0)
    Afflict(victim, weapon->MeteorFireBuff, weapon.Get(), weapon->HasMeteorFireBuffChance);
  if (Rolls(weapon->MeteorExtDmgChance)) DamageEvent(victim, MulCeil(weapon->MeteorExtDmgRate, dmg));
}

void MeteorSmallBullet::Explode() {
  hurt = kNoPush;
  PlayerExplosionEffect(Position(), weapon->MeteorDurationRange);
  for (IAtkable* victim : Around(Position(), weapon->MeteorDurationRange))
    MeteorHit(*victim, weapon->Share(weapon->MeteorDurationDmgFactor));
}
