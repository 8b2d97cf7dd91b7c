#pragma once
// The bolts of the thunder strike weapon. Its charged ground is a Patch, its thunder balls are plain Darts.
#include "battle/projectiles/base_weapon_entity.h"

class ThunderStrikeWeapon;

// Comes down on one enemy, stuns it and splashes those around it.
class ThunderStrike : public BaseWeaponEntity {
 public:
  float dmg_delay = 0.2f;   // seconds until the impact
  float explode_range = 2;  // diameter

  void InitData(ThunderStrikeWeapon& called_by, LifeRef<IAtkable> target);

 private:
  Task<> Fall(LifeRef<IAtkable> target);
  void Splash(const IAtkable* target);
  void Explode();

  Ref<ThunderStrikeWeapon> weapon;
  DESCRIBE_MORE(BaseWeaponEntity, dmg_delay, explode_range)
};

// A follow-up bolt, which leaps from the impact to one enemy nearby and hurts only that one.
class ThunderStrikeSingle : public BaseWeaponEntity {
 public:
  float dmg_delay = 0.2f;
  Ref<Object> Line;  // the art that is stretched to the target; optional

  void InitData(BaseWeapon& weapon, LifeRef<IAtkable> struck, int32_t dmg);

 protected:
  void CustomUpdate(float seconds) override;

 private:
  LifeRef<IAtkable> target;
  DESCRIBE_MORE(BaseWeaponEntity, dmg_delay, Line)
};
