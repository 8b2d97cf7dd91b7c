#pragma once
// Bombs that an enemy throws along the lines of a fan, or drops at its feet. A bomb flies a fixed distance,
// but never past its target, lies there for a moment and explodes; the explosion may fire a pattern and leave
// a trap.
#include "battle/enemy_skills/enemy_base_weapon.h"
#include "battle/projectiles/damage_custom.h"

struct EnemyBombData : EnemyFanData {
  float reachDistance = 0;  // longest flight; 0: a single bomb at the enemy's feet
  float DelayBomb = 0;      // seconds from the landing to the explosion
  std::string ExplodeRes;   // an EnemyBombExplode
  DESCRIBE_MORE(EnemyFanData, reachDistance, DelayBomb, ExplodeRes)
};

class EnemyBombWeapon : public EnemySkill<EnemyBombData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::EnemyBomb; }
  void ManualEmitter(Vec2 position);  // throws the fan, aimed from this point

 protected:
  void OnData() override { _distance = data->reachDistance; }
  void Shoot(float skillTime) override;

 private:
  void CreatBomb(Vec2 direction);
  DESCRIBE_MORE(EnemySkill<EnemyBombData>)
};

class EnemyBomb : public BaseWeaponEntity {
 public:
  void InitData(EnemyBombWeapon& skill, Vec2 direction);
  void DestoryThis() override;  // it lands

 protected:
  void LateStep(float seconds) override;

 private:
  void CreateExplode();

  engine::Asset<EnemyBombData> ebData;
  Vec2 _localDirection;
  float destroyDistance = 0;
  bool isDestory = false;  // it has landed,
  float fuse_ = 0;         // and explodes after so many seconds
  DESCRIBE_MORE(BaseWeaponEntity)
};

class EnemyBombExplode : public DamageCustom {
 public:
  float damageTime = 0.15f;  // seconds from its appearance, like the next one
  float destoryTime = 1;

  void InitData(const engine::Asset<EnemyBombData>& data);

 private:
  void DestoryOnTrigger();

  engine::Asset<EnemyBombData> ebData;
  DESCRIBE_MORE(DamageCustom, damageTime, destoryTime)
};
