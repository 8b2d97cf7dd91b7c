#pragma once
// The weapon values that the hero screens list. DRSkillValue::AttributeGrowUp names the one a skill raises.
#include "engine/core/describe.h"

ENUM(BaseWeaponUIAttrType, Undef = 0, Damage, RangeDamage, DamageDistance, DurationDamage, DamageTimes,
     DamageInterval, CD, AttackRange, DamageType, PassTimes, JumpTimes);
