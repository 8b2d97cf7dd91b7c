#pragma once
// At every launch a ring of fire rises where the weapon stands and burns for a while. Rings overlap when they
// last longer than the cooldown. The skill tower carries it.
#include "battle/weapons/hero_weapon.h"

struct FireCloakData : BaseWeaponScriptableData {
  PerLevel<float> Interval;  // seconds between two pulses of a ring
  DESCRIBE_MORE(BaseWeaponScriptableData, Interval)
};

class FireCloakWeapon : public HeroWeapon<FireCloakData> {
 public:
  float Interval = 0.1f;
  WeaponType GetWeaponType() const override { return WeaponType::FireCloak; }

 protected:
  void OnLevel() override { Interval = data->Interval[_level]; }
  void Emitter() override;
  void SpecialEffect1() override;  // its owner walks faster
  DESCRIBE_MORE(HeroWeapon<FireCloakData>)
};
