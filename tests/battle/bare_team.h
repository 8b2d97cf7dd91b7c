#pragma once
// Makes the team of a battle as strong as "Balance" in content/README.md says for players of a main level:
// heroes and a wall without anything else. Tests leave a margin of two; STRENGTH=1 takes it away.
#include <algorithm>

#include "battle/battle.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "tables/level_tables.h"

inline void MakeBareTeam(const DRLevel& main_level) {
  constexpr float kAttackPerHp = 36, kWallPerAtk = 685, kLeastAttack = 74, kLeastWall = 1000;
  const float strength = std::getenv("STRENGTH") ? std::stof(std::getenv("STRENGTH")) : 2;
  const auto attack = int32_t(strength * std::max(kAttackPerHp * main_level.Hp, kLeastAttack));
  Wall& wall = *TheBattle().wall;
  wall.Hp = wall._maxHp = int64_t(strength * std::max(kWallPerAtk * main_level.Atk, kLeastWall));
  for (const Ref<Hero>& hero : TheBattle().heroes) {
    hero->_atk += attack - hero->Atk();
  }
}
