#include "battle/enemy_skills/enemy_trap.h"

#include "battle/core/factors.h"
#include "battle/weapons/base_weapon.h"

REGISTER(EnemyTrap);

void EnemyTrap::Lay(BaseWeapon& skill, std::string_view res, Vec2 at, int32_t dmg) {
  skill.Emit<EnemyTrap>(res, at, [&skill, dmg](EnemyTrap& trap) { trap.InitTrap(skill, dmg); });
}

void EnemyTrap::InitTrap(BaseWeapon& skill, int32_t dmg) {
  Begin(skill, false);
  SetActorType(false);
  SetScale(Range);
  InitArea(Range, DmgInerval);
  damage = MulCeil(DmgRatio, dmg);
  duration = DestoryTime;
}

void EnemyTrap::CustomUpdate(float seconds) {
  duration -= seconds;
  if (duration <= 0) DestoryThis();
}
