#pragma once
// The two tabs of the pause page.
#include "ui/screens/battle/result/damage_ranking.h"
#include "ui/screens/battle/result/reward_cells.h"

// The damage ranking, and what the run has earned so far.
class RewardGroup : public GameComponent {
 public:
  void InitData();
  static IntMap GetRewardData();  // drops are rolled anew each time, without touching the fight's randomness

  Ref<DamageRanking> ranking;
  Ref<RewardCells> rewards;
  DESCRIBE(ranking, rewards)
};

// The level's enemies, and how much stronger than usual they are.
class EnemyGroup : public GameComponent {
 public:
  void InitData();

  Prefab EnemyTemp, DescTemp;
  Ref<Object> EnmeyParent, DescParent;
  DESCRIBE(EnemyTemp, DescTemp, EnmeyParent, DescParent)
};
