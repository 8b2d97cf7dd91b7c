/*
 * Rolls for buffs and gives them to victims, and looks up the buffs that raise damage; a victim
 * that is not an actor counts as carrying none.
 */
#include "battle/weapons/hit_buffs.h"

#include "battle/actors/actor_base.h"
#include "battle/core/factors.h"
#include "util/random.h"

bool Afflict(IAtkable& victim, int32_t buff_id, BaseWeapon* weapon, float chance) {
  // A chance of 1 or more succeeds without a roll.
  if (buff_id < 1 || (chance < 1 && !Utils::Fight().Chance(chance))) return false;
  victim.AddBuffCustom(buff_id, weapon);
  return true;
}

void Prolong(IAtkable& victim, ActorAttribute attribute, float value) {
  if (ActorBase* actor = victim.AsActor()) actor->SetData(attribute, ActorBase::Origin::Base, value);
}

bool HasBuff(IAtkable& victim, BuffType type) { return victim.AsActor() && victim.AsActor()->buff.Has(type); }

bool HasBuff(IAtkable& victim, int32_t buff_id) {
  return victim.AsActor() && victim.AsActor()->buff.GetTargetBuff(buff_id);
}

int32_t Against(IAtkable& victim, BuffType type, float rate, int32_t dmg) {
  // At a rate of 0.25, 50 damage becomes 62.5 and is rounded up to 63. A rate of 0 skips the
  // lookup.
  return rate != 0 && HasBuff(victim, type) ? MulCeil(1 + rate, dmg) : dmg;
}

void HitBuffs::Apply(IAtkable& victim, BaseWeapon* weapon) const {
  for (const auto& [buff_id, chance] : chances_) Afflict(victim, buff_id, weapon, chance);
}
