#pragma once
// Base of the wall's weapons. They take their numbers from the wall's skills, and launch when their trigger
// holds and, once they count one, their cooldown has run. A kind derives from WallWeapon<Data> and overrides
// OnWallSkill() and Emitter().
#include "battle/weapons/base_weapon.h"
#include "battle/weapons/wall/wall_skill_trigger_type.h"
#include "engine/assets/template.h"

struct DRSkillValue;
struct DRWallSkill;

class WallBaseWeapon : public BaseWeapon {
 public:
  bool IsCanLaunch = false;        // the wall was attacked or hurt since the last launch
  bool IsHaveWeaponEntity = true;  // false: the wall hands every attacker to TakeEnmeyDmg

  virtual void OnWallSkill(const DRWallSkill&, const DRSkillValue&) {}
  virtual void TakeEnmeyDmg(ActorBase& /*enemy*/) {}
  WeaponType GetWeaponType() const override { return WeaponType::Wall; }
  bool CanLaunch() override;
  static int32_t WallWeaponDmg();             // all of them scale their damage from it
  static int32_t OfWallDamage(float factor);  // rounded up

 protected:
  void UpdateWeapon() override;

  WallSkillTriggerType TriggerSkillType = WallSkillTriggerType::None;
  float NearWallDistance = 0;          // for WallDistance, measured up the field
  bool IsOpenCoolDown = false;         // it counts a cooldown
  bool IsBattleBeginCanShoot = false;  // for BattleBegin: that launch is still due
  DESCRIBE_MORE(BaseWeapon)
  LASTS_MORE(BaseWeapon, _curCooldown, isWeaponTriggered, IsOpenCoolDown, IsCanLaunch)
};

// Adds the data asset.
template <class Data>
class WallWeapon : public WallBaseWeapon {
 public:
  engine::Asset<Data> data;

 protected:
  void GetData() override { InitBaseData(data ? &*data : nullptr); }
  DESCRIBE_MORE(WallBaseWeapon, data)
};
