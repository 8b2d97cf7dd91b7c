#pragma once
// Buffs that weapons put on their victims, and bonuses against victims that carry one.
#include "battle/buffs/buff_data.h"
#include "framework/base.h"

class IAtkable;

// Gives a buff by chance, with the weapon as its source. Ids below 1 do nothing. True if it was given.
bool Afflict(IAtkable& victim, int32_t buff_id, BaseWeapon* weapon, float chance = 1);
// Sets an attribute of the victim that lengthens the buffs it gets, such as the duration of a freeze.
void Prolong(IAtkable& victim, ActorAttribute attribute, float value);
bool HasBuff(IAtkable& victim, BuffType type);
bool HasBuff(IAtkable& victim, int32_t buff_id);
// The damage, raised by `rate` and rounded up if the victim carries a buff of this type.
int32_t Against(IAtkable& victim, BuffType type, float rate, int32_t dmg);

// The buffs that cards have added to the hits of a weapon.
class HitBuffs {
 public:
  void Add(int32_t buff_id, float chance = 1) { chances_.Set(buff_id, chance); }
  bool Has(int32_t buff_id) const { return chances_.Has(buff_id); }
  void Apply(IAtkable& victim, BaseWeapon* weapon) const;

 private:
  IntFloatMap chances_;
};
