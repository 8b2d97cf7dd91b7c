#pragma once
// When enemies come near, the wall rolls volleys of logs up the field. An upgrade sets the logs on fire.
#include "battle/weapons/wall/wall_base_weapon.h"

struct RollingWoodData : BaseWeaponScriptableData {
  PerLevel<int32_t> FireBuffs;  // by the level of the upgrade
  float distance = 0;           // an enemy this near sets it off
  DESCRIBE_MORE(BaseWeaponScriptableData, FireBuffs, distance)
};

class RollingWoodWeapon : public WallWeapon<RollingWoodData> {
 public:
  int32_t WoodAmountRow = 3;
  std::vector<Vec2> points;  // where the logs start

  void OnWallSkill(const DRWallSkill& skill, const DRSkillValue& value) override;

 protected:
  void GetData() override;
  void Emitter() override;

 private:
  Task<> StartShoot();

  int32_t arrangeCount = 0;  // volleys of one launch
  float DmgRate = 0;         // extra share of damage
  bool IsFlameWood = false;
  DESCRIBE_MORE(WallWeapon<RollingWoodData>, WoodAmountRow, points)
};
