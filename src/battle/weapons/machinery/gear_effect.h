#pragma once
// What the gear weapon puts on the field.
#include "battle/projectiles/dart.h"

class GearWeapon;

// A gear, or a clock hand that flies on from an enemy that a gear has hit. A hand only hurts.
class GearEffect : public Dart {
 public:
  void InitGear(GearWeapon& shot_by, Vec2 direction, int32_t dmg, bool isPointer);

 private:
  void HitEvent(IAtkable& victim) override;

  Ref<GearWeapon> weapon;
  bool IsPointter = false;
  DESCRIBE_MORE(Dart)
};

// The clock face that announces a time stop. It stays for one round of its animation.
class GearTimeStop : public BaseWeaponEntity {
 public:
  void InitGearTimeStop(BaseWeapon& weapon);
  DESCRIBE_MORE(BaseWeaponEntity)
};
