#include "battle/modes/enemy_effects.h"

#include "tables/tower_tables.h"

IntList EnemyEffects::GetTowerEffectWeapons() const {
  IntList weapons;
  for (const auto& effect : RandomEnemyEffects)
    weapons.insert(weapons.end(), effect->TriggerSkill.begin(), effect->TriggerSkill.end());
  return weapons;
}
