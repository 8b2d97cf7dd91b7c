#pragma once
// Rows of the draw, lucky-draw and payback tables.
#include "tables/game_data_row_base.h"

struct DRGachaSchedule : GameDataRowBase {
  int32_t ShopId = 0;
  int32_t type = 0;        // GachaType
  int32_t FirstPrice = 0;  // of the first ten-draw; 0: as the others
  std::string Name;
  int32_t ShopType = 0;    // StoreType of its page
  IntMap ShowID;           // 1 hero, 2 hero as an item, 3 pet → what is featured; the last counts
  std::string LimitLabel;  // unused
  int32_t StartTime = 0;
  int32_t EndTime = 0;  // 0: it does not end
  int32_t Time = 0;     // days of its turn
  int32_t Group = 0;    // the rows of a group take turns
  int32_t Order = 0;    // unused
  int32_t FreeTimes = 0;
  int32_t CultivateGroup = 0;  // ActivityList row of the hero cultivation beside it
  int32_t TimesRewardID = 0;   // GachaTimesReward.Group; 0: none
  DESCRIBE(ShopId, type, FirstPrice, Name, ShopType, ShowID, LimitLabel, StartTime, EndTime, Time, Group,
           Order, FreeTimes, CultivateGroup, TimesRewardID)
};

struct DRGachaTimesReward : GameDataRowBase {
  int32_t Group = 0;
  int32_t Times = 0;  // draws
  IntMap Reward;
  DESCRIBE(Group, Times, Reward)
};

struct DRGachaRank : GameDataRowBase {
  int32_t Type = 0;  // ActivityList.RelatId
  IntList GachaID;   // unused
  IntList Rank;      // {from, to}
  IntMap RankAward;
  DESCRIBE(Type, GachaID, Rank, RankAward)
};

struct DRGachaTrail : GameDataRowBase {
  int32_t Group = 0;  // ActivityList.RelatId
  int32_t LevelID = 0;
  IntMap FirstReward;         // of the first victory
  int32_t PresetRole = 0;     // hero shown on the page
  int32_t PresetRoleLV = 0;   // unused
  bool IsPresetAttr = false;  // unused
  IntFloatMap PresetAttr;     // unused
  int32_t LevelRoleLV = 0;    // unused
  DESCRIBE(Group, LevelID, FirstReward, PresetRole, PresetRoleLV, IsPresetAttr, PresetAttr, LevelRoleLV)
};

struct DRLuckyDrawData : GameDataRowBase {
  StringList DropWeight;   // one for each place of the wheel
  int32_t MinNumeber = 0;  // unused
  int32_t MaxNumeber = 0;  // end of the luck bar
  IntList BigRewardID;     // the prizes of which a full luck bar gives one
  IntMap DrawCost;
  int32_t FreeDaaw = 0;       // unused
  StringList ShowDropWeight;  // the same, as the wheel and its page of chances show it
  DESCRIBE(DropWeight, MinNumeber, MaxNumeber, BigRewardID, DrawCost, FreeDaaw, ShowDropWeight)
};

struct DRLuckyDrawReward : GameDataRowBase {
  int32_t NumberofDraws = 0;
  IntMap Award;
  int32_t ActivityID = 0;  // ActivityList.RelatId
  DESCRIBE(NumberofDraws, Award, ActivityID)
};

struct DRLuckyDrawGift : GameDataRowBase {
  IntMap Item;
  IntMap PurchaseCost;
  std::string GiftName;
  int32_t limit = 0;  // 0: without end
  DESCRIBE(Item, PurchaseCost, GiftName, limit)
};

struct DRLuckyDrawShop : GameDataRowBase {
  IntMap Item;
  IntMap PurchaseCost;
  int32_t limit = 0;
  int32_t ActivityID = 0;  // ActivityList.RelatId
  DESCRIBE(Item, PurchaseCost, limit, ActivityID)
};

struct DRPayback : GameDataRowBase {
  FloatList Amount;        // dollars of a purchase that earns a chance: from, below
  int32_t GachaTimes = 0;  // chances a day
  int32_t MaxDiamond = 0;
  int32_t MinDiamond = 0;
  int32_t CountDown = 0;  // seconds that a chance lasts
  int32_t Group = 0;      // ActivityList.RelatId
  DESCRIBE(Amount, GachaTimes, MaxDiamond, MinDiamond, CountDown, Group)
};

struct DRPaybackGacha : GameDataRowBase {
  int32_t Probability = 0;  // weight
  float Times = 0;          // factor on the stake
  int32_t Group = 0;        // Payback.Group
  int32_t type = 0;         // pool 1 to 4 where the rolling stops
  DESCRIBE(Probability, Times, Group, type)
};
