#pragma once
// What the fire ball weapon puts on the field. Its sparks are plain Darts.
#include "battle/projectiles/dart.h"

class FireBallWeapon;

// Circles the hero until it is thrown. At its first hit it explodes and may split into sparks.
class FireBall : public Dart {
 public:
  void Hover();  // in the ring, where it hits nothing
  void Init(FireBallWeapon& thrown_by, Vec2 direction);

 protected:
  void HitEvent(IAtkable& victim) override;

 private:
  void Explode();

  Ref<FireBallWeapon> weapon;
  float ExporRange = 0;
  DESCRIBE_MORE(Dart)
};

// The explosion where a burning enemy has died. It hurts once, when it appears.
class DeadExplode : public BaseWeaponEntity {
 public:
  float destoryTime = 0.5f;

  void InitData(FireBallWeapon& weapon);
  DESCRIBE_MORE(BaseWeaponEntity, destoryTime)
};
