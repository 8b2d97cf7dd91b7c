#pragma once
// Components that pass the trigger contacts of a child collider on to the entity that does the hitting.
// A child without a body of its own already reports to its parent's; these are for children that have one.
#include "framework/objects/component_base.h"

class BaseWeaponEntity;
class DamageCollision;
class Effect;

// Passes entries to the contact entity above it, and entries and stays to the two that the template names.
class SubCollisionEvent : public GameComponent {
 public:
  Ref<Effect> parentEff;
  Ref<BaseWeaponEntity> belongWeapon;
  float TriggerIntervalTime = 0;  // entries within so many seconds of the last accepted one are dropped

 protected:
  void CpnAwake() override;

 private:
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerStay(engine::Collider& other) override;

  Ref<DamageCollision> parent;
  double curTriggerTime = 0;
  DESCRIBE(parentEff, belongWeapon, TriggerIntervalTime)
};

class TriggerWeaponEvent : public GameComponent {
 public:
  Ref<BaseWeaponEntity> weaponEffect;

 private:
  void OnTriggerEnter(engine::Collider& other) override;
  DESCRIBE(weaponEffect)
};
