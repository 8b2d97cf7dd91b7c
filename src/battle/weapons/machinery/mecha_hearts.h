#pragma once
// The hearts of the mecha weapon. Hits of a mecha's body earn them, and each lowers the damage that the wall
// takes. They are spent all at once, to repair the wall or as fire balls. A counter beside the hero shows
// them.
#include "framework/base.h"

class Effect;
class MechaWeapon;

class MechaHearts {
 public:
  explicit MechaHearts(MechaWeapon& weapon) : weapon_(weapon) {}

  // Set by cards and gems.
  int32_t MechaHeartAtkEnemyAmount = 0;  // hits for one chance of a heart
  float MechaHeartProbability = 0;       // 0: none are earned
  float _AddHeartProb = 0;
  float recoverWallHpProb = 0, recoverWallHpRate = 0;  // a heart too many may repair the wall at once
  float WallHpRecoverParam = 0;                        // share that the repair card heals for each heart

  int32_t HeartCount() const { return count_; }
  void ShootMechaHeart();   // one more
  void CreateMechaHeart();  // a mecha's body has hit
  void KillEnemyCount();    // a mecha or one of its shots has killed
  void ConsumeAllHeart(float wall_share_each);
  void ShootMechaFireBall(float damage_share);  // the wall keeps the protection of these hearts
  void Restored();                              // shows the hearts of a continued fight

 private:
  int32_t TakeAll();

  MechaWeapon& weapon_;
  int32_t count_ = 0;
  int32_t AtkEnemyAmount = 0, _curKillEnemyAmount = 0;
  LifeRef<Effect> HeartEffect;
  DESCRIBE(count_, AtkEnemyAmount, _curKillEnemyAmount)  // all that lasts
};
