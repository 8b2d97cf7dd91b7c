#pragma once
// Birds of fire rise from the wall and fly straight up through every enemy in their way. The first of a
// volley starts under the enemy nearest to the wall and stays with it from volley to volley; the others start
// under random enemies. Cards add birds, speed, size, burning and a trail of burning oil.
#include "battle/weapons/hero_weapon.h"

class FireBirdWeapon : public HeroWeapon<VolleyData> {
 public:
  // Set in the template.
  bool enable_explode = false;    // a bird explodes at its first hit
  float cool_hurt_deep_rate = 0;  // bonus against frozen enemies
  int32_t fire_buff_id = 0;
  std::string fire_oil_res;
  float fire_oil_distance = 2;  // a bird climbs so far between two patches,
  Vec2 fire_oil_random_range;   // and between x and y farther
  float oil_dmg_rate = 0;

  // Raised by cards.
  float eff_speed_factor = 1;
  bool enable_FireBirdOil = false;
  float oil_dmg_factor = 0;
  float eff_oil_time = 0;  // seconds added to the life of a patch

  void ShootOil(Vec2 at);

 protected:
  void OnShown(const Shown& shown) override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Fire() override;
  float& ExplodeField() override { return _explodeDmgParam; }
  DESCRIBE_MORE(HeroWeapon<VolleyData>, enable_explode, cool_hurt_deep_rate, fire_buff_id, fire_oil_res,
                fire_oil_distance, fire_oil_random_range, oil_dmg_rate)
};
