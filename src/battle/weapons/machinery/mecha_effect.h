#pragma once
// What mechas fire and drop. Every kill of these counts for the weapon's hearts.
#include "battle/projectiles/dart.h"
#include "battle/projectiles/motion.h"

class MechaWeapon;

// A bullet, a saw or a fire ball, and the base of the rest.
class MechaEffect : public Dart {
 public:
  void InitShot(MechaWeapon& fired_by, Vec2 direction, int32_t dmg, Pierce hits,
                std::optional<HurtAttriData> attributes = {});

 protected:
  void AfterHit(IAtkable& victim, int32_t dmg) override;

  Ref<MechaWeapon> weapon;
  DESCRIBE_MORE(Dart)
};

// A mine. It explodes when an enemy touches it, or vanishes after a while.
class MechaPart : public MechaEffect {
 public:
  void InitPart(MechaWeapon& dropped_by, int32_t dmg);

 private:
  void HitEvent(IAtkable& victim) override;

  float ExporRange = 0;
  DESCRIBE_MORE(MechaEffect)
};

// Starts across the line to its target, curves in and explodes there. It touches nothing on its way.
class MechaMissile : public MechaEffect {
 public:
  void InitMissile(MechaWeapon& fired_by, Vec2 target, int32_t dmg);

 private:
  void FixedStep(float seconds) override;

  Homing flight_;
  DESCRIBE_MORE(MechaEffect)
};
