#pragma once
// Base of the war machines that fight with their body: they land, walk with a hurting collider around them,
// and leave.
#include "battle/projectiles/damage_collision.h"
#include "battle/weapons/machines/war_machine_weapon.h"

class MachineBody;

class WalkingWeapon : public WarMachineWeapon {
 public:
  float move_speed = 4;

 protected:
  virtual void SetWalk();  // it has landed
  virtual void Walk(float seconds) = 0;
  void Step(float seconds);  // along move_dir
  void SetLiChang() override;
  void OnAnimComplete(std::string_view name) override;
  void CustomUpdate() override;

 private:
  bool walking_ = false;
  LifeRef<MachineBody> body_;
  DESCRIBE_MORE(WarMachineWeapon, move_speed)
};

// The collider that rides with a walking machine. It hurts what it touches, gives the weapon's hit buffs and
// shows its hit effect. A circle with an offset is kept on the side to which the machine walks. The template
// decides whether it hurts once for each contact or at an interval.
class MachineBody : public DamageCollision {
 public:
  void InitData(WarMachineWeapon& weapon);

 protected:
  void FixedStep(float seconds) override;
  void AfterHit(IAtkable& victim, int32_t dmg) override;
  bool IsViewoutDestory() const override { return false; }

 private:
  Ref<WarMachineWeapon> weapon_;
  DESCRIBE_MORE(DamageCollision)
};
