#pragma once
// One fire bird. It hits every enemy it meets, may explode once, and drops oil as it climbs.
#include "battle/projectiles/dart.h"

class FireBirdWeapon;

class FireBirdBullet : public Dart {
 public:
  void Init(FireBirdWeapon& fired_by);

 protected:
  Vec2 Movement(float seconds) override;
  void Flying(float seconds) override;
  void HitEvent(IAtkable& victim) override;

 private:
  Ref<FireBirdWeapon> weapon;
  Vec2 last_spawn_oil_pos;
  bool exploded = false;
  DESCRIBE_MORE(Dart)
};
