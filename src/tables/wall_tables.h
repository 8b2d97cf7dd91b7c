#pragma once
// Rows of the wall tables.
#include "tables/game_data_row_base.h"

struct DRWall : GameDataRowBase {
  std::string Name;
  std::string Desc;       // unused
  int32_t WallType = 0;   // unused
  IntMap UnlockItemCost;  // its own item first
  int32_t SkillId = 0;    // WallSkill row; 0: none
  std::string FloorPicture;
  std::string WallTilePicture;
  std::string Picture;
  int32_t State1HP = 0;  // percent at or below which it looks worn
  std::string State1Picture;
  int32_t State2HP = 0;  // damaged
  std::string State2Picture;
  int32_t State3HP = 0;  // severely damaged
  std::string State3Picture;
  std::string Spine;         // unused
  FloatList PositionUpdate;  // how far it sinks when worn, damaged, severely damaged, fallen
  DESCRIBE(Name, Desc, WallType, UnlockItemCost, SkillId, FloorPicture, WallTilePicture, Picture, State1HP,
           State1Picture, State2HP, State2Picture, State3HP, State3Picture, Spine, PositionUpdate)
};

struct DRWallLevel : GameDataRowBase {
  int32_t WallLevel = 0;
  int32_t WallID = 0;
  int32_t Hp = 0;
  int32_t DamageReduce = 0;  // unused
  IntList Costs;             // items for the next level
  IntList CostsNum;          // their counts
  int32_t WallSkill = 0;     // gained at this level; 0: none
  DESCRIBE(WallLevel, WallID, Hp, DamageReduce, Costs, CostsNum, WallSkill)
};

struct DRWallSkill : GameDataRowBase {
  int32_t WeaponId = 0;     // 0: acts on the wall itself
  int32_t ReplaceId = 0;    // not 0: turns its weapon into another form
  IntMap SkillLevelUnLock;  // unused
  IntMap SkillUpgrade;      // skill level → SkillValue row
  int32_t UpgradeItem = 0;
  IntMap UpgradeCost;         // skill level → count of UpgradeItem
  IntStringMap UpgradeDesc;   // unused
  int32_t TriggerType = 0;    // 0 none, 1 attacked, 2 hurt, 3 battle begins, 4 distance to the wall
  int32_t SkinSkillType = 0;  // 1: has a button in the battle
  DESCRIBE(WeaponId, ReplaceId, SkillLevelUnLock, SkillUpgrade, UpgradeItem, UpgradeCost, UpgradeDesc,
           TriggerType, SkinSkillType)
};
