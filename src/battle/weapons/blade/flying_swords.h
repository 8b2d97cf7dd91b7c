#pragma once
// What the flying sword weapon puts on the field.
#include "battle/projectiles/damage_custom.h"
#include "battle/projectiles/dart.h"
#include "battle/weapons/blade/blades.h"
#include "engine/core/curve.h"

class FlyingSwordWeapon;

// What both swords share: they hit their own target harder.
class FlyingSword : public Dart {
 protected:
  void LaunchAt(FlyingSwordWeapon& sent_by, const Quarry& quarry, Pierce hits);
  int32_t Raise(IAtkable& victim, int32_t dmg) override;

  Ref<FlyingSwordWeapon> weapon;
  Quarry target;
  DESCRIBE_MORE(Dart)
};

// A sword of the stream. It swerves to where its target stood, cuts everything on the way, and ends there.
class FlyingSwordBullet : public FlyingSword {
 public:
  engine::Curve height_curve;  // how far it is off the straight line, over its flight from 0 to 1
  Vec2 offset_range;           // the curve is multiplied by a number between x and y

  void Init(FlyingSwordWeapon& sent_by, const Quarry& quarry);

 protected:
  Vec2 Movement(float seconds) override;
  void AfterHit(IAtkable& victim, int32_t dmg) override;

 private:
  float offset_value = 0;
  float curve_time = 0;  // seconds of its flight
  float offset_ = 0;     // from the straight line, now
  DESCRIBE_MORE(FlyingSword, height_curve, offset_range)
};

// A sword of the ring. It flies straight through several enemies, and may bounce once and turn back once.
class FlyingSwordSpecialBullet : public FlyingSword {
 public:
  Ref<Object> particle;  // its trail, shown while it flies

  void Hover();  // in the ring, where it hits nothing
  void Init(FlyingSwordWeapon& sent_by, const Quarry& quarry);
  void DestoryThis() override;

 protected:
  void Flying(float seconds) override;
  void AfterHit(IAtkable& victim, int32_t dmg) override;

 private:
  bool bounced_ = false, is_attacked_again = false;
  DESCRIBE_MORE(FlyingSword, particle)
};

// The formation. It cuts everybody inside at an interval while its animation plays.
class FlyingSwordFormation : public Patch {
 public:
  void InitData(FlyingSwordWeapon& called_by, LifeRef<IAtkable> target);

 protected:
  int32_t Raise(IAtkable& victim, int32_t dmg) override;
  void AfterHit(IAtkable& victim, int32_t dmg) override;

 private:
  Ref<FlyingSwordWeapon> weapon;
  LifeRef<IAtkable> main_target;
  DESCRIBE_MORE(Patch)
};

// A great sword. It falls, explodes once, and ends with its animation.
class FlyingSwordFormationBig : public BaseWeaponEntity {
 public:
  float dmg_range = 3;          // diameter of the explosion
  float dmg_time = 0.5f;        // seconds until it
  float camera_shake_time = 1;  // seconds until the camera shakes; never after the explosion

  void InitData(FlyingSwordWeapon& weapon);

 private:
  Task<> Fall();
  Task<> Shake();
  DESCRIBE_MORE(BaseWeaponEntity, dmg_range, dmg_time, camera_shake_time)
};
