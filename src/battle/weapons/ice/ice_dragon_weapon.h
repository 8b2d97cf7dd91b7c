#pragma once
// Volleys of ice dragons fan out towards one target, which is kept until the dragons on their way will kill
// it. Cards add dragons, pass-through and cold, split a dragon into shards at its first hit, set off a nova,
// turn it back at the edge of the view, or replace the fan by one grown dragon that bursts into three.
#include "battle/weapons/hero_weapon.h"

class IceDragonWeapon : public HeroWeapon<VolleyData> {
 public:
  // Set in the template.
  float angle = 7;          // degrees between two dragons of the fan
  bool is_explode = false;  // the grown dragon explodes
  int32_t freeze_buff_id = 0, cool_hurt_buff_id = 0, division_freeze_buff_id = 0;
  std::string DivisionRes, UpgradeDragonRes, IceNovaRes;

  // Raised by cards.
  int32_t eff_bullect_count = 0;  // further dragons of the fan
  int32_t divisionAmount = 0;     // shards of a dragon
  int32_t AddBingLingCount = 0;   // further shards, from equipment
  float division_dmg_rate = 0, division_dmg_eff = 0;
  int32_t division_passthroughAmout = 0;
  HitBuffs divisionBuffs;    // of the shards
  float palsy_dmg_rate = 0;  // bonus against stunned enemies
  int32_t ice_nova_dmg = 0;  // set when the card is taken; 0: no nova
  bool enable_bullet_return = false;
  bool enable_UpgradeDragon = false;

  // One dragon and one shard. Neither hits `ignored`, which may be null.
  void Shoot(Vec2 direction, Vec2 start, IAtkable* ignored);
  void SecondaryShoot(Vec2 direction, Vec2 start, IAtkable* ignored);

 protected:
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Fire() override;

 private:
  void ShootUpgrade(Vec2 direction);
  DESCRIBE_MORE(HeroWeapon<VolleyData>, angle, is_explode, freeze_buff_id, cool_hurt_buff_id,
                division_freeze_buff_id, DivisionRes, UpgradeDragonRes, IceNovaRes)
  LASTS_MORE(BaseWeapon, ice_nova_dmg)
};
