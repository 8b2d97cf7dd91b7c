#pragma once
// Blades that an enemy throws along the lines of a fan. Each slows down on its way out, then returns to
// wherever the thrower is by then, and hurts what it touches on both ways.
#include "battle/enemy_skills/enemy_base_weapon.h"
#include "battle/projectiles/damage_collision.h"

struct EnemyBoomerangData : EnemyFanData {
  float FlyTime = 1;   // seconds of the way out
  float Distance = 0;  // of the way out
  float backSpeed = 1;
  DESCRIBE_MORE(EnemyFanData, FlyTime, Distance, backSpeed)
};

class EnemyBoomerangWeapon : public EnemySkill<EnemyBoomerangData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::EnemyBoomerange; }
  void ManualEmitter(Vec2 position);  // the whole volley starts at this point

 protected:
  void OnData() override { _distance = data->Distance; }
  void Shoot(float skillTime) override;
  DESCRIBE_MORE(EnemySkill<EnemyBoomerangData>)
};

class EnemyBoomerang : public DamageCollision {
 public:
  void InitData(EnemyBoomerangWeapon& skill, Vec2 direction);

 protected:
  void FixedStep(float seconds) override;

 private:
  Vec2 start_, turning_point_;
  float fly_time_ = 0, flown_ = 0;  // seconds, on the way out
  float backSpeed = 0;
  DESCRIBE_MORE(DamageCollision)
};
