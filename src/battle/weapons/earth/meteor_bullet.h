#pragma once
// What the meteor weapon puts on the field. Its burning ground is a plain Patch.
#include "battle/projectiles/damage_collision.h"

class MeteorWeapon;

// A meteor. It is placed where it will land; only its art falls.
class MeteorBullet : public DamageCollision {
 public:
  float explode_delay = 0.5f;

  void InitHandSword(MeteorWeapon& called_by);

 protected:
  virtual void Explode();
  void MeteorHit(IAtkable& victim, int32_t dmg);

  Ref<MeteorWeapon> weapon;

 private:
  Task<> Fall();
  DESCRIBE_MORE(DamageCollision, explode_delay)
};

// One of a shower: without a centre, knock-back or burning ground.
class MeteorSmallBullet : public MeteorBullet {
 protected:
  void Explode() override;
  DESCRIBE_MORE(MeteorBullet)
};
