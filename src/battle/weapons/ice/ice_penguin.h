#pragma once
// What the ice penguin weapon puts on the field. Its icicles are plain Darts.
#include "battle/effects/effect.h"
#include "battle/projectiles/contact_relays.h"
#include "battle/projectiles/damage_custom.h"

class IcePenguinWeapon;

// The cloud that circles a spinning penguin and reports to it whom it runs into.
class IcePenguinIceMist : public SubCollisionEvent {
 public:
  Ref<Object> IcePenguinNode;  // the figure, which turns to face it

  void InitIceMist(const IcePenguinWeapon& weapon);

 protected:
  void CpnAwake() override;

 private:
  void PhysicsStep() override;

  float radius = 0;  // of its circle: how far the template puts it to the side
  float speed = 10;  // radians a second
  float angle = 0;
  DESCRIBE_MORE(SubCollisionEvent, IcePenguinNode)
};

// The penguin. It lands with a blow, then sits there or spins until its time is up.
class IcePenguinEffect : public DamageCustom {
 public:
  Ref<Object> root2;  // holds the mist
  Ref<IcePenguinIceMist> IceMist;

  void InitData(IcePenguinWeapon& dropped_by);
  void SubTriggerEvent(engine::Collider& other) override;

 protected:
  void CustomUpdate(float seconds) override;

 private:
  Task<> Process();

  Ref<IcePenguinWeapon> weapon;
  Ticker icicles_;
  bool IsStartShootIcicle = false;
  DESCRIBE_MORE(DamageCustom, root2, IceMist)
};
