#pragma once
// The enemy skill that, by chance, puts buffs on the enemy itself, on its neighbours or on the wall, and
// makes the enemies among them cast further skills.
#include "battle/enemy_skills/enemy_base_weapon.h"

ENUM(EnemySkillTarget, None = 0, Own = 1, Enemy = 2, Wall = 3);

struct EnemyProbabilityGetBuffOrSkillData : EnemyWeaponData {
  int32_t Probability = 0;  // percent of launches that cast
  EnemySkillTarget SkillTarget = EnemySkillTarget::None;
  IntList buffs;
  IntList skills;            // rows of Weapon
  int32_t EnemyAmount = 10;  // most neighbours, within the row's AttackRange
  float offsetY = 0.5f;      // the effect shows so far below the enemy's head
  DESCRIBE_MORE(EnemyWeaponData, Probability, SkillTarget, buffs, skills, EnemyAmount, offsetY)
};

class EnemyProbabilityGetBuffOrSkillWeapon : public EnemySkill<EnemyProbabilityGetBuffOrSkillData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::EnemyRateGetSkill; }

 private:
  void OnData() override;
  bool WantsToCast() override { return Rolls(data->Probability); }
  void Shoot(float skillTime) override;
  Hits ChooseTargets() const;

  // Copies of the asset's, which a guild boss's effects change.
  IntList buffs;
  int32_t EnemyAmount = 0;
  DESCRIBE_MORE(EnemySkill<EnemyProbabilityGetBuffOrSkillData>)
};
