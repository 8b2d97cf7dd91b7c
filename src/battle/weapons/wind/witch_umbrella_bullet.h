#pragma once
// An umbrella that sails up the field. It hits every enemy it meets, stalls for a moment at each, and may
// explode once. Those of the fan around the witch are never set up: they only show.
#include "battle/projectiles/dart.h"

class WitchUmbrellaWeapon;

class WitchUmbrellaBullet : public Dart {
 public:
  float delay_rotate_time = 0;  // seconds that it stalls after a hit
  float hit_slow = 0;           // factor on its speed meanwhile

  void Init(WitchUmbrellaWeapon& sent_by, Vec2 direction);

 protected:
  Vec2 Movement(float seconds) override;
  void HitEvent(IAtkable& victim) override;

 private:
  void KeepWithinField();

  Ref<WitchUmbrellaWeapon> weapon;
  float ExporRange = 0;
  bool exploded = false;
  double next_rotate_time = 0;  // game time at which the stall ends
  DESCRIBE_MORE(Dart, delay_rotate_time, hit_slow)
};
