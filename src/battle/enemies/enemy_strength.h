#pragma once
// The hit points and attack with which an enemy enters the current battle, before level buffs.
#include <cstdint>

struct DREnemy;
struct DRWaves;

struct EnemyStrength {
  int64_t hp = 1;
  int32_t atk = 0;
};

// Developer switch, kept in App::State: multiplies the hit points outside the tower and the ruins.
struct EnemyHpCheat {
  float factor = 1;
};

// Wave, level and trial multiply the row's numbers; the tower and the ruins have formulas of their own.
EnemyStrength StrengthInBattle(const DREnemy& enemy, const DRWaves& wave);
