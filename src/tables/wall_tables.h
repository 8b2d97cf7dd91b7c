// Rows of the wall tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRWall : GameDataRowBase {
  std::string Name;
  std::string Desc;
  int32_t WallType = 0;
  IntMap UnlockItemCost;
  int32_t SkillId = 0;
  std::string FloorPicture;
  std::string WallTilePicture;
  std::string Picture;
  int32_t State1HP = 0;
  std::string State1Picture;
  int32_t State2HP = 0;
  std::string State2Picture;
  int32_t State3HP = 0;
  std::string State3Picture;
  std::string Spine;
  FloatList PositionUpdate;
  DESCRIBE(Name, Desc, WallType, UnlockItemCost, SkillId, FloorPicture, WallTilePicture, Picture, State1HP,
           State1Picture, State2HP, State2Picture, State3HP, State3Picture, Spine, PositionUpdate)
};

struct DRWallLevel : GameDataRowBase {
  int32_t WallLevel = 0;
  int32_t WallID = 0;
  int32_t Hp = 0;
  int32_t DamageReduce = 0;
  IntList Costs;
  IntList CostsNum;
  int32_t WallSkill = 0;
  DESCRIBE(WallLevel, WallID, Hp, DamageReduce, Costs, CostsNum, WallSkill)
};

struct DRWallSkill : GameDataRowBase {
  int32_t WeaponId = 0;
  int32_t ReplaceId = 0;
  IntMap SkillLevelUnLock;
  IntMap SkillUpgrade;
  int32_t UpgradeItem = 0;
  IntMap UpgradeCost;
  IntStringMap UpgradeDesc;
  int32_t TriggerType = 0;
  int32_t SkinSkillType = 0;
  DESCRIBE(WeaponId, ReplaceId, SkillLevelUnLock, SkillUpgrade, UpgradeItem, UpgradeCost, UpgradeDesc,
           TriggerType, SkinSkillType)
};
