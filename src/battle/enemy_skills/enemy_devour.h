#pragma once
// The enemy skill that sucks common enemies in and swallows them. Every few of them heal the glutton and make
// it grow; at its limit it turns into another enemy or trades this skill for another.
#include "battle/enemy_skills/enemy_base_weapon.h"
#include "battle/projectiles/damage_custom.h"

struct EnemyDevourData : EnemyWeaponData {
  int32_t killAmount = 1;                  // enemies for each step of growth
  float treatmentRate = 0;                 // share of its current hit points that a step heals
  float hpUp = 0, atkUp = 0, shapeUp = 0;  // shares of the base values that a step adds
  int32_t MaxUp = 0;                       // the step that is its limit
  int32_t changeEnemyID = 0;               // what it becomes then,
  int32_t maxNewWeaponID = 0;              // or else the skill that it gets
  DESCRIBE_MORE(EnemyWeaponData, killAmount, treatmentRate, hpUp, atkUp, shapeUp, MaxUp, changeEnemyID,
                maxNewWeaponID)
};

class EnemyDevourWeapon : public EnemySkill<EnemyDevourData> {
 public:
  void DevourActor(Enemy& prey);  // refused once the owner is dead

 private:
  void Shoot(float skillTime) override;
  void ReachLimit();

  int32_t curKillCount = 0, curGrowUpCount = 0;
  bool hasMax = false;
  DESCRIBE_MORE(EnemySkill<EnemyDevourData>)
  LASTS_MORE(EnemyBaseWeapon, curKillCount, curGrowUpCount, hasMax)
  void Restored() override;
};

// The vortex. It stays on its owner.
class EnemyDevourEffect : public DamageCustom {
 public:
  float SorptionTime = 0.5f;  // seconds of a pull

  void InitData(EnemyDevourWeapon& skill);

 private:
  void CustomUpdate(float seconds) override;
  void OnEnd() override;
  void Sorption(Enemy& prey);

  Ref<EnemyDevourWeapon> weapon;
  std::vector<LifeRef<Enemy>> processEnemys;  // pulled in this life
  DESCRIBE_MORE(DamageCustom, SorptionTime)
};
