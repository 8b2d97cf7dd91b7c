#pragma once
// The enemy skill that swings something around the enemy: a flail, a beam, a long arm. It starts at a random
// angle and hurts what it sweeps over.
#include "battle/enemy_skills/enemy_base_weapon.h"
#include "battle/projectiles/damage_collision.h"

struct EnemyDamagePrefabData : EnemyWeaponData {
  float RotAngle = 0;  // degrees that it turns within its Duration
  DESCRIBE_MORE(EnemyWeaponData, RotAngle)
};

class EnemyDamagePrefabWeapon : public EnemySkill<EnemyDamagePrefabData> {
  void Shoot(float skillTime) override;
  DESCRIBE_MORE(EnemySkill<EnemyDamagePrefabData>)
};

class EnemyDamagePrefabEffect : public DamageCollision {
 public:
  void InitData(EnemyDamagePrefabWeapon& weapon);

 private:
  void CustomUpdate(float seconds) override;
  void OnEnd() override;

  float rotAngle = 0, curAngle = 0;
  DESCRIBE_MORE(DamageCollision)
};
