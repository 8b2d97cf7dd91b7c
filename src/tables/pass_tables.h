#pragma once
// Rows of the pass, box-privilege, daily-shop and offer tables.
#include "tables/game_data_row_base.h"

struct DRBattlePass : GameDataRowBase {
  int32_t Type = 0;  // line of the pass
  IntMap FreePresents;
  IntMap T1Presents;       // of the first paid tier
  IntMap T2Presents;       // of the second paid tier
  int32_t require = 0;     // reached when the current level is above this
  int32_t UnlockDays = 0;  // day of the activity from which it opens
  int32_t FreeShopId = 0;  // unused
  int32_t T1ShopId = 0;    // of the line's first row: what buys the tier
  int32_t T2ShopId = 0;
  DESCRIBE(Type, FreePresents, T1Presents, T2Presents, require, UnlockDays, FreeShopId, T1ShopId, T2ShopId)
};

struct DRBoxPrivilege : GameDataRowBase {
  int32_t BoxLevel = 0;  // unused
  int32_t Type = 0;      // BoxPrivilegeType; the rows of a type are its levels 1, 2, 3 ...
  int32_t Exp = 0;       // that this level takes
  IntList ExtraDraw;     // {chance out of 10000, extra draws a day}
  IntMap ExtraItem;
  int32_t Bouns = 0;      // shown in the second description
  int32_t BounsItem = 0;  // Bouns of it come with every draw, for types other than 1
  StringList Desc;        // two lines, for types other than 1
  IntList HighExtraDraw;  // ExtraDraw of the high box, for type 1
  IntMap HighExtraItem;
  DESCRIBE(BoxLevel, Type, Exp, ExtraDraw, ExtraItem, Bouns, BounsItem, Desc, HighExtraDraw, HighExtraItem)
};

struct DRDailyShop : GameDataRowBase {
  int32_t Position = 0;
  int32_t ShopType = 0;
  int32_t Type = 0;    // CurrencyType; 1 is free or for an ad
  int32_t Unlock = 0;  // the Function that uses the goods and must be open; 0: none is needed
  int32_t Chance = 0;  // times a day
  bool NoAd = false;   // a free slot whose first claim needs a video too
  DESCRIBE(Position, ShopType, Type, Unlock, Chance, NoAd)
};

struct DRBank : GameDataRowBase {
  int32_t ShopID = 0;
  int32_t Base = 0;     // unused
  int32_t Start = 0;    // unused
  int32_t End = 0;      // unused
  int32_t Earn = 0;     // unused
  int32_t Refresh = 0;  // unused
  std::string Icon;     // unused
  IntMap Bonus;         // unused
  DESCRIBE(ShopID, Base, Start, End, Earn, Refresh, Icon, Bonus)
};

struct DRAward : GameDataRowBase {
  std::string Desc;
  std::string Slogan;
  std::string Banner;     // template
  std::string Animation;  // template
  std::string Floor;      // template
  int32_t Type = 0;       // 0 once, else over three days
  IntMap Content;         // of the first day
  IntMap Day2Content;
  IntMap Day3Content;
  float Recharge = 0;       // unused
  int32_t BTestShopId = 0;  // Shop row that buys it; 0: not offered
  std::string RechargeNum;  // text of its tab
  std::string Title_1;
  std::string Title_2;
  std::string Desc_1;
  std::string Discount;  // text of the badge; empty: none
  std::string Video;     // empty: none
  DESCRIBE(Desc, Slogan, Banner, Animation, Floor, Type, Content, Day2Content, Day3Content, Recharge,
           BTestShopId, RechargeNum, Title_1, Title_2, Desc_1, Discount, Video)
};

// The awards of players in group 1 of the comparison.
struct DRAwardBB : DRAward {
  DESCRIBE_MORE(DRAward)
};
