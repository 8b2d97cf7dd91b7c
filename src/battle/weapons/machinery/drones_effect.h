#pragma once
// What the drones weapon puts on the field. The bullets are plain Ballistics.
#include "battle/projectiles/ballistic.h"

class DronesWeapon;

// One drone. It does not aim: an enemy within its radius only permits a shot straight ahead.
class DronesEffect : public BaseWeaponEntity {
 public:
  float DestoryDistance = 25;  // how far it flies

  void InitData(DronesWeapon& sent_by, bool upToDown);

 private:
  void CustomUpdate(float seconds) override;
  void Shoot();

  Ref<DronesWeapon> weapon;
  Vec2 Dir;
  float FlyDistance = 0;  // left
  float ShootRadius = 0, shootAngle = 0;
  Ticker shots_;
  LifeRef<IAtkable> curAtkTarget;
  DESCRIBE_MORE(BaseWeaponEntity, DestoryDistance)
};
