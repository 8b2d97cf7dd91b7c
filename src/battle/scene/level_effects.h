#pragma once
// What the player has earned by passing a level several times: double speed, a longer pick-up range, and
// weaker enemies in the next level. On a floor of the heroes' trial, double speed comes once he has passed
// it.
#include "battle/battle.h"

class LevelEffects {
 public:
  float LevEff_PickRange = 0;
  float LevEff_EnemyWeaken = 0;  // percent
  bool LevEff_SpdUp() const;     // may the battle run at double speed?

  void InitBattleLevelEffect();

 private:
  bool speed_earned_ = false;
};
