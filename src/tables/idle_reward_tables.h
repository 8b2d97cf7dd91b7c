// Rows of the idle-reward, placement, patrol and lab tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRPatrol : GameDataRowBase {
  IntList CurrentLevel;
  int32_t SingleTime = 0;
  IntMap SingleFixedReward;
  IntList SingleRandomReward1;
  IntList SingleRandomReward2;
  int32_t Display1 = 0;
  int32_t Display2 = 0;
  IntMap QuickOfflineReward;
  DESCRIBE(CurrentLevel, SingleTime, SingleFixedReward, SingleRandomReward1, SingleRandomReward2, Display1,
           Display2, QuickOfflineReward)
};

struct DRIdlePlacement : GameDataRowBase {
  std::string Name;
  int32_t Type = 0;
  int32_t Quality = 0;
  int32_t MaxTime = 0;
  float Rate = 0;
  int32_t AwardId = 0;
  std::string TitleIcon;
  int32_t OpenLevel = 0;
  int32_t UnlockType = 0;
  IntMap CostItem;
  int32_t Duration = 0;
  int32_t Renew = 0;
  int32_t ShopID = 0;
  DESCRIBE(Name, Type, Quality, MaxTime, Rate, AwardId, TitleIcon, OpenLevel, UnlockType, CostItem, Duration,
           Renew, ShopID)
};

struct DRIdleAward : GameDataRowBase {
  int32_t Type = 0;
  int32_t Group = 0;
  IntList RoleLevel;
  int32_t SingleTime = 0;
  IntMap BRoleReward;
  IntMap ARoleReward;
  IntMap SRoleReward;
  IntMap Display1;
  IntMap Display2;
  IntMap Display3;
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
