// A stove that lands at a fixed point, walks a few steps up the field and stands there. All the while a wall
// of fire before it burns whatever touches it. It has no skills.
#include "battle/weapons/machines/walking_weapon.h"

class FireShieldWeapon : public WalkingWeapon {
 public:
  Vec2 jump_in_pos;
  float move_dis = 4;

 protected:
  // No skill would raise its damage, so it keeps the ordinary one.
  void OnEquip() override {
    const float ordinary = dmgParam;
    WalkingWeapon::OnEquip();
    dmgParam = ordinary;
  }
  void SetRuChang() override {
    move_timer = 0;
    Land(jump_in_pos);
  }
  void Walk(float seconds) override {
    if (move_timer > move_dis / move_speed) return PlayLoop("idle");
    move_timer += seconds;
    Step(seconds);
  }

 private:
  float move_timer = 0;  // seconds walked
  DESCRIBE_MORE(WalkingWeapon, jump_in_pos, move_dis)
};
REGISTER(FireShieldWeapon);
