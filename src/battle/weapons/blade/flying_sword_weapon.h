#pragma once
// The hero sends a stream of swords, each on a curve of its own, at the enemy nearest to the wall; they cut
// whatever they pass. Cards add special swords that gather in a ring around him and fly together once it is
// full, and a periodic formation of swords around an enemy, which great swords follow.
#include "battle/projectiles/reserve.h"
#include "battle/weapons/blade/flying_swords.h"
#include "battle/weapons/casting_weapon.h"
#include "battle/weapons/conjured.h"

class FlyingSwordWeapon : public CastWeapon<VolleyData> {
 public:
  // Set in the template.
  int32_t sword_spawn_count = 0;  // swords of a stream
  float sword_spawn_interval = 0;
  std::string EnergySwordRes, SpecialSwordRes;  // the larger sword; the special sword
  int32_t FlyingSwordGetSpecialMax = 5;         // in a full ring
  int32_t SpecialSwordPassthrough = 5;          // hits of a special sword
  int32_t FlyingSwordSpecialBloodBuffID = 2450;
  std::string SwordExplodeRes;
  float SwordExplodeRange = 0;
  Vec2 rotate_pos;  // the ring's centre, from the weapon
  float rotate_dis = 1.5f, rotate_speed = 150;
  std::string FlyingSwordFormationRes, FlyingSwordFormationReleaseRes, FlyingSwordFormationBigRes;
  float FlyingSwordFormationInterval = 6;
  float FlyingSwordFormationBigSwordDelay = 1;  // seconds before each great sword

  // Raised by cards and gems. A "DmgFactor" is a share of origin_damage(), a "Param" a bonus on top.
  float MainDmgUpFactor = 0;           // bonus against the enemy that was aimed at
  bool FlyingSwordCountRange = false;  // the larger sword
  float FlyingSwordGetSpecialChance = 0, FlyingSwordGetSpecialDmgFactor = 0,
        FlyingSwordGetSpecialDmgParam = 0;
  bool FlyingSwordSpecialReflect = false;      // special swords bounce once
  bool FlyingSwordSpecialAttackAgain = false;  // they turn back once
  float FlyingSwordSpecialBloodChance = 0;
  float FlyingSwordExplodeChance = 0, SwordExplodeDmgFactor = 0;
  float FlyingSwordFormationDmgFactor = 0;
  float FlyingSwordBloodFormationDmgUpFactor = 0;  // its bonus against bleeding enemies
  float FlyingSwordBigSwordDmgFactor = 0;          // 0: no great swords
  float GemFlyingSwordBigSwordNum = 0;
  int32_t GemFlyingSwordKillEnemyAddSwordNum = 0;

  int32_t CurrAddSwordNum = 0;  // kills since the last stream began

  int32_t GetSwordNum() const {
    return sword_spawn_count + CurrAddSwordNum * GemFlyingSwordKillEnemyAddSwordNum;
  }
  void WeaponDestoryEvent() override;

 protected:
  void OnShown(const Shown& shown) override;
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Cast() override;
  Task<> Fire() override;
  void CustomUpdate() override;
  WeaponType GetWeaponType() const override { return WeaponType::LinkLaser; }

 private:
  void Gather() override { ring_ = int32_t(SpecialBullets.size()); }
  void Restored() override;
  void SpawnBullet(IAtkable& target);
  void GatherSpecialSword();
  void AddSpecialSword();
  void ShootSpecialSword();
  void PlaceRing();
  Task<> FlyingSwordFormationRelease(bool immediately);
  void SpawnSwordFormation(IAtkable& target);

  Reserve<FlyingSwordSpecialBullet> SwordSpecial_pool;
  Conjured<FlyingSwordSpecialBullet> SpecialBullets;  // the ring
  int32_t ring_ = 0;                                  // for the save: how many are in it
  float rotate_timer = 0;
  // These gems add to numbers that a card sets.
  float gem_explode_chance_ = 0, gem_formation_dmg_ = 0;
  DESCRIBE_MORE(CastWeapon<VolleyData>, sword_spawn_count, sword_spawn_interval, EnergySwordRes,
                SpecialSwordRes, FlyingSwordGetSpecialMax, SpecialSwordPassthrough,
                FlyingSwordSpecialBloodBuffID, SwordExplodeRes, SwordExplodeRange, rotate_pos, rotate_dis,
                rotate_speed, FlyingSwordFormationRes, FlyingSwordFormationReleaseRes,
                FlyingSwordFormationBigRes, FlyingSwordFormationInterval, FlyingSwordFormationBigSwordDelay)
  LASTS_MORE(BaseWeapon, CurrAddSwordNum, ring_)
};
