/*
 * Computes growth by level and the strength of raised enemies. Each RaiseOf passes its unit and
 * count to Raise, whose result Hp and Atk then apply to an enemy's own values.
 */
#include "tables/patterns.h"

#include "engine/core/describe.h"
#include "tables/ruins_mode_tables.h"
#include "tables/saturate.h"
#include "tables/tower_tables.h"

int32_t AtLevel(float base, float step, int32_t level) { return Saturate(base + step * float(level - 1)); }
// In double the product cannot overflow as it could in int32_t.
int32_t AtLevel(int32_t base, int32_t step, int32_t level) {
  return Saturate(base + double(step) * (level - 1));
}

// The little more keeps 2459.9999999 from losing a point.
int64_t EnemyRaise::Hp(int64_t own) const { return int64_t(rate * (hp * double(own) + more) + 1e-6); }
int64_t EnemyRaise::Atk(int64_t own) const { return int64_t(atk * double(own) + 1e-6); }

// The tower counts in percent, the ruins in shares.
static EnemyRaise Raise(double unit, auto& row, int32_t times) {
  // In the tower, 20 once and 5 for each of 3 floors give 1.2 * 1.15 = 1.38.
  auto factor = [&](double once, double each) { return (1 + once * unit) * (1 + each * unit * times); };
  // A missing entry counts as 0, which leaves more at 0 and rate at 1.
  auto up = [&](size_t i) { return i < row.WavesUp.size() ? double(row.WavesUp[i]) : 0; };
  return {.hp = factor(row.AddHp, row.LevelAddHp),
          .atk = factor(row.AddAtk, row.LevelAddAtk),
          .more = up(0),
          .rate = 1 + up(1) / 100};
}
EnemyRaise RaiseOf(const DRChallengeData& floor, int32_t floors_reached) {
  return Raise(0.01, floor, floors_reached);
}
EnemyRaise RaiseOf(const DRExploreLevel& cell, int32_t battles_won) { return Raise(1, cell, battles_won); }
