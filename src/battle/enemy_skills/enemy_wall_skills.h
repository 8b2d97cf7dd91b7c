#pragma once
// The two enemy skills that act on the wall directly instead of shooting at it.
#include "battle/enemy_skills/enemy_base_weapon.h"

struct EnemyWallHpRateDmgData : EnemyWeaponData {
  int32_t Probability = 90;          // percent of launches that cast
  int32_t WallHurtPercentage = 0;    // of the wall's maximum
  bool IsEnemyHpPercentage = false;  // instead, the share of its own hit points that the enemy has left
  bool IsDownWallMaxHP = false;      // the wall's maximum drops by as much
  DESCRIBE_MORE(EnemyWeaponData, Probability, WallHurtPercentage, IsEnemyHpPercentage, IsDownWallMaxHP)
};

// Strikes the wall for a share of its maximum hit points.
class EnemyWallHpRateDmgWeapon : public EnemySkill<EnemyWallHpRateDmgData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::EnemyWallHpRateDmg; }

 private:
  bool WantsToCast() override { return Rolls(data->Probability); }
  bool InReach() const override { return ReachesWall(); }
  void Shoot(float skillTime) override;
  void WallHpRateHurt();
  DESCRIBE_MORE(EnemySkill<EnemyWallHpRateDmgData>)
};

struct EnemyKillData : EnemyWeaponData {
  IntList Buffs;   // for the wall, if it is near
  IntList skills;  // rows of Weapon
  DESCRIBE_MORE(EnemyWeaponData, Buffs, skills)
};

// A sacrifice: the enemy curses the wall, casts its last skills, and dies once all of them are launched.
class EnemyKillWeapon : public EnemySkill<EnemyKillData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::EnemyKill; }

 private:
  void OnData() override;
  void Shoot(float skillTime) override;

  size_t SkillIndex = 0;  // skills launched in this cast
  DESCRIBE_MORE(EnemySkill<EnemyKillData>)
};
