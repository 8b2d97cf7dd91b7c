#pragma once
// A stove that lands at a fixed point, walks a few steps up the field and stands there. All the while a wall
// of fire before it burns whatever touches it. It has no skills.
#include "battle/weapons/machines/walking_weapon.h"

class FireShieldWeapon : public WalkingWeapon {
 public:
  Vec2 jump_in_pos;
  float move_dis = 4;

 protected:
  void OnEquip() override;
  void SetRuChang() override;
  void Walk(float seconds) override;

 private:
  float move_timer = 0;  // seconds walked
  DESCRIBE_MORE(WalkingWeapon, jump_in_pos, move_dis)
};
