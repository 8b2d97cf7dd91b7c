/*
 * Lays a damage area that scales itself and its damage and ends after a set time.
 */
#include "battle/enemy_skills/enemy_trap.h"

#include "battle/core/factors.h"

REGISTER(EnemyTrap);

void EnemyTrap::Lay(const SkillSource& source, std::string_view res, Vec2 at) {
  if (!res.empty()) source.Leave<EnemyTrap>(res, at, [](EnemyTrap& trap) { trap.InitTrap(); });
}

void EnemyTrap::InitTrap() {
  SetScale(Range);
  InitArea(Range, DmgInerval);
  // Scales the damage already taken from the source, hence the source must start the trap first.
  damage = MulCeil(DmgRatio, damage);
  Spawn(EndAfter(DestoryTime));
}
