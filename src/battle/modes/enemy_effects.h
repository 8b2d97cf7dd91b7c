#pragma once
// The effects that strengthen all enemies in the tower, the gold mine and the ruins. The mode fills the list.
#include "battle/battle.h"

struct DRChallengeMonsterEffect;

inline constexpr int32_t kFuryEffectType = 1000;  // ChallengeMonsterEffect.Type

class EnemyEffects {
 public:
  std::vector<Row<DRChallengeMonsterEffect>> RandomEnemyEffects;  // in the tower the first one is the fury
  bool IsTriggerTowerFury = false;

  void SetTowerFury(bool on) { IsTriggerTowerFury = on; }
  IntList GetTowerEffectWeapons() const;  // the weapons that the effects give every enemy
};
