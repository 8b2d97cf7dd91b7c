#pragma once
// A thrown doll. Every flight takes the same time; it swells on the way, as if it rose, and explodes where it
// lands. The fire that the weapon leaves is a plain Patch.
#include "battle/projectiles/base_weapon_entity.h"
#include "battle/projectiles/quarry.h"
#include "engine/core/curve.h"

class DollBombWeapon;

class DollBombBullet : public BaseWeaponEntity {
 public:
  float SecondExplodeRangeRate = 1;  // factor on the blast after a bounce
  engine::Curve height_curve;        // extra size over the flight, from 0 to 1
  float air_time = 0.6f;

  void Init(DollBombWeapon& thrown_by, const Quarry& thrown_at, int32_t jumps_left, bool bounced);

 private:
  void CustomUpdate(float seconds) override;
  void Explode();
  void RangeDamage(IAtkable& victim, int32_t dmg);

  Ref<DollBombWeapon> weapon;
  float ExplodeRange = 0;
  Quarry target;
  Vec2 form_pos, to_pos;
  float timer = 0;
  int32_t jump_count = 0;
  DESCRIBE_MORE(BaseWeaponEntity, SecondExplodeRangeRate, height_curve, air_time)
};
