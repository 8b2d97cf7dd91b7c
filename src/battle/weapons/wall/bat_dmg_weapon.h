#pragma once
// The skill of a wall skin: a swarm of bats flies up the field whenever its button has filled.
#include "battle/weapons/wall/wall_base_weapon.h"

struct BatDmgData : BaseWeaponScriptableData {
  int32_t BatAmountRow = 3;
  std::vector<Vec2> points;  // where the bats start
  DESCRIBE_MORE(BaseWeaponScriptableData, BatAmountRow, points)
};

class BatDmgWeapon : public WallWeapon<BatDmgData> {
 public:
  void OnWallSkill(const DRWallSkill& skill, const DRSkillValue& value) override;

 protected:
  void UpdateWeapon() override;
  void Emitter() override;

 private:
  int32_t BatDmgValue = 0;
  float BatCD = 40;
  DESCRIBE_MORE(WallWeapon<BatDmgData>)
};
