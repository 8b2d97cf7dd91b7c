// Rows of the draw, lucky-draw and payback tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRGachaSchedule : GameDataRowBase {
  int32_t ShopId = 0;
  int32_t type = 0;
  int32_t FirstPrice = 0;
  std::string Name;
  int32_t ShopType = 0;
  IntMap ShowID;
  std::string LimitLabel;
  int32_t StartTime = 0;
  int32_t EndTime = 0;
  int32_t Time = 0;
  int32_t Group = 0;
  int32_t Order = 0;
  int32_t FreeTimes = 0;
  int32_t CultivateGroup = 0;
  int32_t TimesRewardID = 0;
  DESCRIBE(ShopId, type, FirstPrice, Name, ShopType, ShowID, LimitLabel, StartTime, EndTime, Time, Group,
           Order, FreeTimes, CultivateGroup, TimesRewardID)
};

struct DRGachaTimesReward : GameDataRowBase {
  int32_t Group = 0;
  int32_t Times = 0;
  IntMap Reward;
  DESCRIBE(Group, Times, Reward)
};

struct DRGachaRank : GameDataRowBase {
  int32_t Type = 0;
  IntList GachaID;
  IntList Rank;
  IntMap RankAward;
  DESCRIBE(Type, GachaID, Rank, RankAward)
};

struct DRGachaTrail : GameDataRowBase {
  int32_t Group = 0;
  int32_t LevelID = 0;
  IntMap FirstReward;
  int32_t PresetRole = 0;
  int32_t PresetRoleLV = 0;
  bool IsPresetAttr = false;
  IntFloatMap PresetAttr;
  int32_t LevelRoleLV = 0;
  DESCRIBE(Group, LevelID, FirstReward, PresetRole, PresetRoleLV, IsPresetAttr, PresetAttr, LevelRoleLV)
};

struct DRLuckyDrawData : GameDataRowBase {
  StringList DropWeight;
  int32_t MinNumeber = 0;
  int32_t MaxNumeber = 0;
  IntList BigRewardID;
  IntMap DrawCost;
  int32_t FreeDaaw = 0;
  StringList ShowDropWeight;
  DESCRIBE(DropWeight, MinNumeber, MaxNumeber, BigRewardID, DrawCost, FreeDaaw, ShowDropWeight)
};

struct DRLuckyDrawReward : GameDataRowBase {
  int32_t NumberofDraws = 0;
  IntMap Award;
  int32_t ActivityID = 0;
  DESCRIBE(NumberofDraws, Award, ActivityID)
};

struct DRLuckyDrawGift : GameDataRowBase {
  IntMap Item;
  IntMap PurchaseCost;
  std::string GiftName;
  int32_t limit = 0;
  DESCRIBE(Item, PurchaseCost, GiftName, limit)
};

struct DRLuckyDrawShop : GameDataRowBase {
  IntMap Item;
  IntMap PurchaseCost;
  int32_t limit = 0;
  int32_t ActivityID = 0;
  DESCRIBE(Item, PurchaseCost, limit, ActivityID)
};

struct DRPayback : GameDataRowBase {
  FloatList Amount;
  int32_t GachaTimes = 0;
  int32_t MaxDiamond = 0;
  int32_t MinDiamond = 0;
  int32_t CountDown = 0;
  int32_t Group = 0;
  DESCRIBE(Amount, GachaTimes, MaxDiamond, MinDiamond, CountDown, Group)
};

struct DRPaybackGacha : GameDataRowBase {
  int32_t Probability = 0;
  float Times = 0;
  int32_t Group = 0;
  int32_t type = 0;
  DESCRIBE(Probability, Times, Group, type)
};
