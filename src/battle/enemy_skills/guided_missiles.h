#pragma once
// The enemy skill that rains missiles on an aiming circle. The circle travels around the enemy, or chases the
// hero when he is near; a mark shows where each missile will land.
#include "battle/enemy_skills/enemy_base_weapon.h"
#include "battle/projectiles/damage_custom.h"
#include "battle/projectiles/motion.h"

struct GuidedMissilesData : EnemyWeaponData {
  bool Track = false;        // the circle chases a hero within CircleDistance
  int32_t Amount = 1;        // missiles a second
  float TotalAngle = 360;    // a volley lasts until the circle could have turned so far
  float CircleSpeed = 10;    // degrees a second
  float CircleDistance = 3;  // from the enemy
  bool Clockwise = false;    // as seen from below: on the screen it turns the other way
  float angulaSpeed = 30;    // a missile's turn rate
  float HitDmgRange = 1;     // diameter of its blast
  DESCRIBE_MORE(EnemyWeaponData, Track, Amount, TotalAngle, CircleSpeed, CircleDistance, Clockwise,
                angulaSpeed, HitDmgRange)
};

class GuidedMissilesWeapon : public EnemySkill<GuidedMissilesData> {
 public:
  Ref<Object> Circle;
  std::string earlyWarning = "UVAWarning";  // the mark
  float lockTargetLerp = 0.2f;              // share of the way to the hero that the circle moves in a frame

 private:
  void OnData() override;
  bool WantsToCast() override { return !beginShoot; }
  void Shoot(float skillTime) override;
  void Loop() override;
  void OnInterrupted() override { Circle->SetActive(false); }
  Task<> StartShoot();
  void ShootCreate(Vec2 target);

  float curRotAngle = 0;
  bool beginShoot = false;  // a volley is running
  DESCRIBE_MORE(EnemySkill<GuidedMissilesData>, Circle, earlyWarning, lockTargetLerp)
};

class EnemyGuidedMissilesEffect : public DamageCustom {
 public:
  float forcedirtime = 0.15f;  // seconds in which it turns gently

  void InitData(GuidedMissilesWeapon& weapon, Vec2 target);

 private:
  void CustomUpdate(float seconds) override;

  Homing flight_;
  float explodedis = 0;
  DESCRIBE_MORE(DamageCustom, forcedirtime)
};
