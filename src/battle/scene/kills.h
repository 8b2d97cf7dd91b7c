#pragma once
// Books enemies that die or escape: the counters that the pass rule and the settlement read, and their drops.
#include "battle/battle.h"

class Enemy;
enum class KillType;

class Kills : public LastingFeature<Kills> {
 public:
  int32_t KillAmount = 0;
  int32_t KillBossAmount = 0;  // bosses and great elites
  int32_t EscapeEnemyAmout = 0;
  int32_t EscapeBossAmount = 0;
  IntMap KillEnemyMap;                  // handbook id → kills
  bool IsKillBossPassTheLevel = false;  // the enemy that the pass rule names has died

  // `drops` are rows of the table Drop; `doubleExp` doubles what a common enemy drops.
  void EnemyDead(Enemy* enemy, const IntList& drops, KillType killType, Vec2 pos, bool doubleExp);
  void AddEscapeEnemy(bool isBoss);

  // KillAmount and KillBossAmount are fields of the saved fight.
  LASTS(EscapeEnemyAmout, EscapeBossAmount, KillEnemyMap, IsKillBossPassTheLevel)
};
