#pragma once
// Base of the wall's weapons: what the wall tells them about its skills and its attackers.
#include "battle/weapons/base_weapon.h"
#include "battle/weapons/wall/wall_skill_trigger_type.h"

struct DRSkillValue;
struct DRWallSkill;

class WallBaseWeapon : public BaseWeapon {
 public:
  bool IsCanLaunch = false;        // its trigger has fired since the last launch
  bool IsHaveWeaponEntity = true;  // false: the wall hands every attacker to TakeEnmeyDmg

  virtual void OnWallSkill(const DRWallSkill&, const DRSkillValue&) {}
  virtual void TakeEnmeyDmg(ActorBase& /*enemy*/) {}
  WeaponType GetWeaponType() const override { return WeaponType::Wall; }
  DESCRIBE_MORE(BaseWeapon)
};
