#pragma once
// Meteors fall on the enemy nearest to the wall and on random enemies, and stun all around the impact. Cards
// add meteors, size, a harder centre, knock-back, burning, burning ground and a shower of small meteors after
// each; with a gem the wall calls one down whenever it has lost a share of its hit points.
#include "battle/weapons/hero_weapon.h"

class MeteorWeapon : public HeroWeapon<VolleyData> {
 public:
  // Set in the template. Ranges are diameters.
  int32_t dizzy_buff_id = 2, MeteorSlowBuff = 0, MeteorFireBuff = 0;
  float center_range = 1;
  std::string SmallMeteorRes, FireMeteorRes, SmallFireMeteorRes;
  std::string MeteorFireRes;  // the burning ground
  float fireDmgRate = 0;
  int32_t MeteorDurationCount = 0;  // these four: the shower
  float MeteorDurationInterval = 0, MeteorDurationRange = 0, MeteorDurationRandomRange = 0;

  // Raised by cards and gems.
  float dizzy_timeup = 0;  // seconds added to the stun
  float centerDmgUp = 0;
  bool MeteorDuration = false;  // a shower follows each meteor
  float MeteorDurationDmgFactor = 0;
  bool MeteorFire = false, MeteorFireSlow = false;
  float fireDmgFactor = 0;
  float HasMeteorFireBuffChance = 0;
  float MeteorIceDmgUpRate = 0;                        // bonus against frozen enemies
  float MeteorExtDmgChance = 0, MeteorExtDmgRate = 0;  // a second hit
  bool MeteorHitback = false;
  float MeteorHitbackValue = 0;
  float WallLoseHpRate = 0;

  void SpawnFire(Vec2 at);

 protected:
  void OnShown(const Shown& shown) override;
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Fire() override;
  void CustomUpdate() override;
  float& ExplodeField() override { return _explodeDmgParam; }

 private:
  Vec2 RandomSpot() const;
  void Shoot(Vec2 at);
  Task<> SpawnSmall(Vec2 around);
  DESCRIBE_MORE(HeroWeapon<VolleyData>, dizzy_buff_id, MeteorSlowBuff, MeteorFireBuff, center_range,
                SmallMeteorRes, FireMeteorRes, SmallFireMeteorRes, MeteorFireRes, fireDmgRate,
                MeteorDurationCount, MeteorDurationInterval, MeteorDurationRange, MeteorDurationRandomRange)
};
