/*
 * Launches the three darts of the ice dragon weapon and settles their hits. Each hit deals its
 * damage first and then applies the weapon's buffs. Hits also lead back to the weapon for more
 * darts: an ordinary dragon asks it for shards, the grown one for ordinary dragons, which can
 * split in their turn.
 */
#include "battle/weapons/ice/ice_dragon_bullets.h"

#include "battle/scene/targets.h"
#include "battle/weapons/ice/ice_dragon_weapon.h"

REGISTER(IceDragonBullet);
REGISTER(IceDragonDivisionBullet);
REGISTER(IceDragonUpgradeBullet);

void IceDragonBullet::Init(IceDragonWeapon& fired_by, Vec2 direction) {
  weapon = fired_by;
  Launch(fired_by, direction, {.hits = Pierce::Weapon(), .jitter = true});
  divisionAmount = fired_by.divisionAmount + fired_by.AddBingLingCount;
  is_returned = false;
}

void IceDragonBullet::Flying(float seconds) {
  if (!weapon->enable_bullet_return || is_returned) return;
  // Counts as the edge too: with 0.01 seconds left and an update of 0.02 the dragon turns now,
  // instead of ending in view, and gets a full duration for the way back.
  const bool last_step = duration < seconds;
  if (!last_step && InBattle<Targets>().PointInView(Position())) return;
  is_returned = true;
  TurnTo(-Dir);
  duration = weapon->duration();
}

void IceDragonBullet::HitEvent(IAtkable& victim) {
  DamageEvent(victim, Against(victim, BuffType::Vertigo, weapon->palsy_dmg_rate, damage));
  weapon->hitBuffs.Apply(victim, weapon.Get());
  // A dragon that passes through several enemies splits and sets off its nova only once.
  if (!FirstHit()) return;
  const float reach = weapon->speed() * weapon->duration();
  for (int32_t i = 0; i < divisionAmount; ++i) {
    const IAtkable* target = InBattle<Targets>().GetNewTarget(reach, Position(), &victim);
    const Vec2 aimed = target ? Toward(Position(), target) : Vec2();
    // A zero vector means no target or no usable direction, so the shard scatters by its index.
    weapon->SecondaryShoot(aimed == Vec2() ? Scatter(i) : aimed, Position(), &victim);
  }
  if (weapon->ice_nova_dmg > 0)
    Blast(Position(), weapon->ExplodeRange(), weapon->ice_nova_dmg,
          {.hooks = true, .effect = &weapon->IceNovaRes});
}

void IceDragonDivisionBullet::Init(IceDragonWeapon& fired_by, Vec2 direction) {
  weapon = fired_by;
  Launch(fired_by, direction, {.hits = Pierce::Count(fired_by.division_passthroughAmout), .jitter = true});
  damage = fired_by.OfAttack(fired_by.division_dmg_rate, fired_by.division_dmg_eff);
}

void IceDragonDivisionBullet::HitEvent(IAtkable& victim) {
  DamageEvent(victim);
  weapon->divisionBuffs.Apply(victim, weapon.Get());
}

void IceDragonUpgradeBullet::Init(IceDragonWeapon& fired_by, Vec2 direction) {
  weapon = fired_by;
  Launch(fired_by, direction, {.hits = Pierce::Once(), .jitter = true});
}

void IceDragonUpgradeBullet::HitEvent(IAtkable& victim) {
  constexpr int32_t kHatchlings = 3;
  DamageEvent(victim);
  weapon->hitBuffs.Apply(victim, weapon.Get());
  // The victim is passed on to be ignored, since the hatchlings start on top of him.
  for (int32_t i = 0; i < kHatchlings; ++i) weapon->Shoot(Scatter(i), Position(), &victim);
  if (weapon->is_explode) Blast(Position(), weapon->ExplodeRange(), weapon->ExplodeDmg(), {.hooks = true});
}
