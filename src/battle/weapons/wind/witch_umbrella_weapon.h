#pragma once
// Umbrellas open in a fan beside the witch, glide one after another to the wall below an enemy, and sail up
// the field from there, pushing and slowing all they touch. Cards add umbrellas, size, stuns, a curse, fire
// and an explosion, and a guard that sends umbrellas at once against enemies close to the wall.
#include "battle/weapons/casting_weapon.h"
#include "battle/weapons/conjured.h"

class WitchUmbrellaBullet;

class WitchUmbrellaWeapon : public CastWeapon<VolleyData> {
 public:
  // Set in the template.
  Vec2 rotate_pos;  // the fan's centre, from the weapon
  float rotate_dis = 1.5f;
  float land_anim_delay = 0.5f;  // least seconds from the fan to the closing animation
  std::string umbrella_effect_res, umbrella_effect_disappear_res;  // one of the fan; the puff when it lands
  std::string sizeup_umbrella_res, huge_umbrella_res, fire_umbrella_res;
  float bake_umbrella_cooldown = 5;  // seconds between two looks of the guard
  int32_t origin_slow_buff_id = 0, slow_buff_plus4_id = 0, dizzy_buff_id_1s = 0, dizzy_buff_id_2s = 0;
  int32_t hurt_deep_buff_id = 0, fire_umbrella_buff_id = 0, fire_buff_max_hurt_buff_id = 0;

  // Raised by cards.
  float eff_speed_factor = 1;
  float cool_hurt_deep_rate = 0;  // bonus against frozen enemies
  bool enable_explode = false;    // an umbrella explodes at its first hit
  float frist_exploade_dmg_rate = 0;

  void ApplyBuffs(IAtkable& victim);  // all that an umbrella's touch brings
  void WeaponDestoryEvent() override;

 protected:
  void OnShown(const Shown& shown) override;
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;
  Task<> Fire() override;

 private:
  void SpawnBullet(float grow_seconds);
  void Shoot(Vec2 start);
  const std::string& UmbrellaRes() const;
  Task<> GuardTheWall();

  Conjured<WitchUmbrellaBullet> witchUmbrellaBullets;
  size_t need_spawn_count = 0;  // umbrellas of the fan that have come or are on their way
  bool enable_slow_buff_plus4 = false, enable_hurt_deep_buff = false;
  float dizzy_buff_id_1s_chance = 0, dizzy_buff_id_2s_chance = 0;
  bool WitchUmbrellaSizeUp = false, WitchUmbrellaChange = false;
  bool enable_fire_umbrella = false, enable_fire_buff_max_hurt_buff = false;
  float bake_unbrella_range = 0;  // the guard answers enemies below this height
  int32_t bake_unbrella_amount = 0;
  DESCRIBE_MORE(CastWeapon<VolleyData>, rotate_pos, rotate_dis, land_anim_delay, umbrella_effect_res,
                umbrella_effect_disappear_res, sizeup_umbrella_res, huge_umbrella_res, fire_umbrella_res,
                bake_umbrella_cooldown, origin_slow_buff_id, slow_buff_plus4_id, dizzy_buff_id_1s,
                dizzy_buff_id_2s, hurt_deep_buff_id, fire_umbrella_buff_id, fire_buff_max_hurt_buff_id)
};
