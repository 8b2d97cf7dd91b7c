// Rows of the pass, box-privilege, daily-shop and offer tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRBattlePass : GameDataRowBase {
  int32_t Type = 0;
  IntMap FreePresents;
  IntMap T1Presents;
  IntMap T2Presents;
  int32_t require = 0;
  int32_t UnlockDays = 0;
  int32_t FreeShopId = 0;
  int32_t T1ShopId = 0;
  int32_t T2ShopId = 0;
  DESCRIBE(Type, FreePresents, T1Presents, T2Presents, require, UnlockDays, FreeShopId, T1ShopId, T2ShopId)
};

struct DRBoxPrivilege : GameDataRowBase {
  int32_t BoxLevel = 0;
  int32_t Type = 0;
  int32_t Exp = 0;
  IntList ExtraDraw;
  IntMap ExtraItem;
  int32_t Bouns = 0;
  int32_t BounsItem = 0;
  StringList Desc;
  IntList HighExtraDraw;
  IntMap HighExtraItem;
  DESCRIBE(BoxLevel, Type, Exp, ExtraDraw, ExtraItem, Bouns, BounsItem, Desc, HighExtraDraw, HighExtraItem)
};

struct DRDailyShop : GameDataRowBase {
  int32_t Position = 0;
  int32_t ShopType = 0;
  int32_t Type = 0;
  int32_t Unlock = 0;
  int32_t Chance = 0;
  bool NoAd = false;
  DESCRIBE(Position, ShopType, Type, Unlock, Chance, NoAd)
};

struct DRBank : GameDataRowBase {
  int32_t ShopID = 0;
  int32_t Base = 0;
  int32_t Start = 0;
  int32_t End = 0;
  int32_t Earn = 0;
  int32_t Refresh = 0;
  std::string Icon;
  IntMap Bonus;
  DESCRIBE(ShopID, Base, Start, End, Earn, Refresh, Icon, Bonus)
};

struct DRAward : GameDataRowBase {
  std::string Desc;
  std::string Slogan;
  std::string Banner;
  std::string Animation;
  std::string Floor;
  int32_t Type = 0;
  IntMap Content;
  IntMap Day2Content;
  IntMap Day3Content;
  float Recharge = 0;
  int32_t BTestShopId = 0;
  std::string RechargeNum;
  std::string Title_1;
  std::string Title_2;
  std::string Desc_1;
  std::string Discount;
  std::string Video;
  DESCRIBE(Desc, Slogan, Banner, Animation, Floor, Type, Content, Day2Content, Day3Content, Recharge,
           BTestShopId, RechargeNum, Title_1, Title_2, Desc_1, Discount, Video)
};

// The awards of players in group 1 of the comparison.
struct DRAwardBB : DRAward {
  DESCRIBE_MORE(DRAward)
};
