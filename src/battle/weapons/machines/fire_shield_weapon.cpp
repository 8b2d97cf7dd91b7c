#include "battle/weapons/machines/fire_shield_weapon.h"

REGISTER(FireShieldWeapon);

// No skill would raise its damage, so it keeps the ordinary one.
void FireShieldWeapon::OnEquip() {
  const float ordinary = dmgParam;
  WalkingWeapon::OnEquip();
  dmgParam = ordinary;
}

void FireShieldWeapon::SetRuChang() {
  move_timer = 0;
  Land(jump_in_pos);
}

void FireShieldWeapon::Walk(float seconds) {
  if (move_timer > move_dis / move_speed) return PlayLoop("idle");
  move_timer += seconds;
  Step(seconds);
}
