#pragma once
// Long streams of fire, each of which hits everything that it covers once. The first of a volley is aimed at
// the enemy nearest to the wall, the others at random enemies. Cards add streams, size, a stun, explosions,
// and a bolt of lightning that leaps from a kill to the next enemy.
#include "battle/weapons/hero_weapon.h"

class DragonFireWeapon : public HeroWeapon<VolleyData> {
 public:
  // Set in the template. Ranges are diameters, except for that of the lightning's search.
  int32_t dizzy_buff_id = 2;
  std::string FireDragonHitFireExplodeRes, FireDragonExplodeRes, LightningRes;
  float FireDragonHitFireExplodeRange = 0, FireDragonExplodeRange = 0;
  float LightningTargetRange = 0;
  float MeteorRange = 0;

  // Raised by cards.
  bool FireDragonDizzy = false;
  bool FireDragonHitFireExplode = false;  // burning enemies explode
  float FireDragonHitFireExplodeDmgRate = 0;
  float FireDragonExplodeChance = 0, FireDragonExplodeDmgRate = 0;
  float LightningChance = 0, LightningDmgRate = 0;

  void SpawnFrieMeteor(Vec2 startPos);  // lightning on the nearest enemy in reach

 protected:
  void OnShown(const Shown& shown) override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Fire() override;
  float& ExplodeField() override { return _explodeDmgParam; }
  DESCRIBE_MORE(HeroWeapon<VolleyData>, dizzy_buff_id, FireDragonHitFireExplodeRes, FireDragonExplodeRes,
                LightningRes, FireDragonHitFireExplodeRange, FireDragonExplodeRange, LightningTargetRange,
                MeteorRange)
};
