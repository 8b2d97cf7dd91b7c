#pragma once
// Rows of the idle-reward, placement, patrol and lab tables.
#include "tables/game_data_row_base.h"

struct DRPatrol : GameDataRowBase {
  IntList CurrentLevel;         // {from, below} of the sum of all hero levels
  int32_t SingleTime = 0;       // seconds between two rewards
  IntMap SingleFixedReward;     // each time
  IntList SingleRandomReward1;  // {item, count, chance in percent}
  IntList SingleRandomReward2;  // the same
  int32_t Display1 = 0;         // gold income
  int32_t Display2 = 0;         // second income
  IntMap QuickOfflineReward;    // of the quick patrol
  DESCRIBE(CurrentLevel, SingleTime, SingleFixedReward, SingleRandomReward1, SingleRandomReward2, Display1,
           Display2, QuickOfflineReward)
};

struct DRIdlePlacement : GameDataRowBase {
  std::string Name;
  int32_t Type = 0;  // IdleType
  int32_t Quality = 0;
  int32_t MaxTime = 0;  // seconds
  float Rate = 0;
  int32_t AwardId = 0;     // IdleAward.Group
  std::string TitleIcon;   // picture of the place
  int32_t OpenLevel = 0;   // unused
  int32_t UnlockType = 0;  // IdleUnlockType
  IntMap CostItem;
  int32_t Duration = 0;  // days that an unlock lasts; 0: for ever
  int32_t Renew = 0;     // unused
  int32_t ShopID = 0;
  DESCRIBE(Name, Type, Quality, MaxTime, Rate, AwardId, TitleIcon, OpenLevel, UnlockType, CostItem, Duration,
           Renew, ShopID)
};

struct DRIdleAward : GameDataRowBase {
  int32_t Type = 0;  // IdleType
  int32_t Group = 0;
  IntList RoleLevel;       // {from, to} of the hero's level
  int32_t SingleTime = 0;  // seconds of one period
  IntMap BRoleReward;      // earned per period by a hero of rank B
  IntMap ARoleReward;      // of rank A
  IntMap SRoleReward;      // of rank S or better
  IntMap Display1;         // income of a hero of rank B
  IntMap Display2;         // of rank A
  IntMap Display3;         // of rank S
  DESCRIBE(Type, Group, RoleLevel, SingleTime, BRoleReward, ARoleReward, SRoleReward, Display1, Display2,
           Display3)
};

struct DRLab : GameDataRowBase {
  std::string Name;
  std::string Icon;
  std::string Pic;
  int32_t Rank = 0;
  int32_t MaxStar = 0;
  IntList MaxLv;
  IntList BaseRatio;
  IntList GrowRatio;
  IntList StarUpgradeItem;
  IntList StarUpgradeNum;
  int32_t UnlockType = 0;
  IntMap ActivateExpend;
  int32_t ShopId = 0;
  int32_t UnlockLevelID = 0;
  DESCRIBE(Name, Icon, Pic, Rank, MaxStar, MaxLv, BaseRatio, GrowRatio, StarUpgradeItem, StarUpgradeNum,
           UnlockType, ActivateExpend, ShopId, UnlockLevelID)
};

struct DRLabUpgrade : GameDataRowBase {
  IntMap ItemNum;
  DESCRIBE(ItemNum)
};
