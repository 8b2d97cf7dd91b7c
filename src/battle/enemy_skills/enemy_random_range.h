#pragma once
// The enemy skill that makes a volley of blasts at random points around the enemy, or under the hero. Each is
// announced by a warning circle, or carried there by something that the enemy lobs.
#include "battle/enemy_skills/enemy_base_weapon.h"
#include "battle/projectiles/damage_custom.h"

struct EnemyRandomRangeData : EnemyWeaponData {
  float OnceWarningTime = 0;  // seconds of warning before each blast
  bool Throwing = false;      // the row's WeaponResOther carries it
  bool Track = false;         // all aim at the hero
  int32_t Amount = 1;
  float Interval = 0;  // seconds between two
  Vec2 RandamRange;    // the least and the greatest distance from the enemy
  DESCRIBE_MORE(EnemyWeaponData, OnceWarningTime, Throwing, Track, Amount, Interval, RandamRange)
};

class EnemyRandomRangeWeapon : public EnemySkill<EnemyRandomRangeData> {
 public:
  void CreateDmg(Vec2 point);  // the blast

 private:
  void OnData() override { _amount = data->Amount; }
  void Shoot(float skillTime) override;
  Task<> Volley(float skillTime);
  Vec2 NextPoint() const;
  void CreateRangeDmg(Vec2 point);
  void CreateThrow(Vec2 point);
  DESCRIBE_MORE(EnemySkill<EnemyRandomRangeData>)
};

class EnemyRandomRangeEffect : public DamageCustom {
 public:
  float damageTime = 0.25f;   // seconds until it hurts
  float destoryTime = 0.25f;  // and from then until it goes

  void InitData(BaseWeapon& weapon);

 private:
  Task<> Process();
  DESCRIBE_MORE(DamageCustom, damageTime, destoryTime)
};

// It rises, then curves ever more tightly onto its point.
class EnemyRandomRangeThrow : public BaseWeaponEntity {
 public:
  float BeginTrackingTime = 1;  // seconds of the rise
  float minlerpVal = 0.01f;     // share by which it turns in a frame at first
  float steplerpVal = 1;        // what that gains in a second

  void InitData(EnemyRandomRangeWeapon& skill, Vec2 target, float onceWarningTime);

 private:
  void CustomUpdate(float seconds) override;
  void OnEnd() override { ClearWarning(); }
  bool IsViewoutDestory() const override { return false; }
  void ClearWarning();

  Ref<EnemyRandomRangeWeapon> weapon;
  LifeRef<ActorEntity> warning;
  Vec2 targetPos, curvelocity;
  float curTime = 0, curLerpVal = 0;
  DESCRIBE_MORE(BaseWeaponEntity, BeginTrackingTime, minlerpVal, steplerpVal)
};
