#pragma once
// What the dragon fire weapon puts on the field.
#include "battle/projectiles/damage_collision.h"
#include "battle/projectiles/damage_custom.h"

class DragonFireWeapon;

// A stream. It hits what its collider covers once, and lingers. Its art points up.
class DragonFire : public DamageCustom {
 public:
  float DmgDelay = 0.25f;
  float DestroyTime = 3;

  void InitData(DragonFireWeapon& breathed_by);

 private:
  Task<> Burn();
  void Hit();
  void Hit(IAtkable& victim);

  Ref<DragonFireWeapon> weapon;
  DESCRIBE_MORE(DamageCustom, DmgDelay, DestroyTime)
};

// A falling ember that explodes where it was placed.
class DragonFireMeteor : public DamageCollision {
 public:
  float explode_delay = 0.5f;

  void InitHandSword(DragonFireWeapon& dropped_by);

 private:
  Task<> Fall(Ref<DragonFireWeapon> weapon);
  DESCRIBE_MORE(DamageCollision, explode_delay)
};
