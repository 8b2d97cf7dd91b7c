/*
 * Launches gears and the pointers they shed, and carries out their hits. Both run through the same
 * HitEvent(), where a pointer stops after its damage. A gear goes on to blast, shed pointers and
 * debuff, reading the numbers from its weapon at the moment of the hit.
 */
#include "battle/weapons/machinery/gear_effect.h"

#include "battle/actors/atkable.h"
#include "battle/core/factors.h"
#include "battle/weapons/machinery/gear_weapon.h"

REGISTER(GearEffect);
REGISTER(GearTimeStop);

void GearEffect::InitGear(GearWeapon& shot_by, Vec2 direction, int32_t dmg, bool isPointer) {
  weapon = shot_by;
  IsPointter = isPointer;
  Launch(shot_by, direction, {.onePerFrame = isPointer, .sized = false});
  damage = dmg;
  if (!isPointer) SetScale(shot_by.GearRange);
}

void GearEffect::HitEvent(IAtkable& victim) {
  DamageEvent(victim);
  if (IsPointter) return;
  if (weapon->GearExplodeDmgParam > 0)
    Blast(Position(), weapon->GearExplodeRange, MulCeil(weapon->GearExplodeDmgParam, damage),
          {.buff = weapon->EnemyAtkDownBuffID, .effect = &weapon->data->GearExplodeResName});
  weapon->ShootPointer(victim);
  // The blast and the pointers come before this check, so a killing hit still sets them off.
  if (victim.IsDead) return;
  Afflict(victim, weapon->EnemyStopMoveBuffID, weapon.Get(), weapon->EnemyStopMoveProba);
  if (weapon->AddNegativeBuffDuration > 0)
    Prolong(victim, ActorAttribute::NegativeDurationUp, weapon->AddNegativeBuffDuration);
}

void GearTimeStop::InitGearTimeStop(BaseWeapon& weapon) {
  Begin(weapon, false);
  Spawn(EndAfter(PlaySpineAnim("loop")));
}
