// Rows of the activity shop and draw tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRActivityShop : GameDataRowBase {
  int32_t OpenType = 0;
  int32_t RefreshType = 0;
  int32_t GoodsType = 0;
  IntList GoodsGroup;
  int32_t RefreshTime = 0;
  IntMap Unlock;
  int32_t StartTime = 0;
  int32_t EndTime = 0;
  IntList ShowCost;
  DESCRIBE(OpenType, RefreshType, GoodsType, GoodsGroup, RefreshTime, Unlock, StartTime, EndTime, ShowCost)
};

struct DRActivityGoods : GameDataRowBase {
  IntMap Item;
  int32_t CoinId = 0;
  int32_t Price = 0;
  int32_t Discount = 0;
  int32_t Lmt_Times = 0;
  IntMap Unlock;
  int32_t ShopID = 0;
  int32_t Group = 0;
  int32_t Weight = 0;
  bool IsShow = false;
  DESCRIBE(Item, CoinId, Price, Discount, Lmt_Times, Unlock, ShopID, Group, Weight, IsShow)
};

struct DRActivityGacha : GameDataRowBase {
  std::string Name;
  std::string Desc;
  int32_t Type = 0;
  IntMap Cost;
  int32_t Content = 0;
  int32_t GuaranteeTimes = 0;
  int32_t BoxGuarantee = 0;
  int32_t DropTimes = 0;
  IntStringMap CardsPrize;
  DESCRIBE(Name, Desc, Type, Cost, Content, GuaranteeTimes, BoxGuarantee, DropTimes, CardsPrize)
};

struct DRDragonTreasureData : GameDataRowBase {
  int32_t ActivityID = 0;
  int32_t NumbeRofLayer = 0;
  StringList DropWeight;
  int32_t MinNumeber = 0;
  IntList BigRewardID;
  IntMap DrawCost;
  DESCRIBE(ActivityID, NumbeRofLayer, DropWeight, MinNumeber, BigRewardID, DrawCost)
};

struct DRDragonTreasureReward : GameDataRowBase {
  int32_t NumberofRounds = 0;
  IntMap Award;
  int32_t ActivityID = 0;
  DESCRIBE(NumberofRounds, Award, ActivityID)
};

struct DRDragonTreasureOptional : GameDataRowBase {
  IntMap Award;
  int32_t UnlockRounds = 0;
  int32_t limit = 0;
  int32_t ActivityID = 0;
  DESCRIBE(Award, UnlockRounds, limit, ActivityID)
};

struct DRDragonTreasureTask : GameDataRowBase {
  int32_t NumberofCoins = 0;
  IntMap Award;
  DESCRIBE(NumberofCoins, Award)
};

struct DRDragonTreasureShop : GameDataRowBase {
  IntMap Item;
  IntMap PurchaseCost;
  int32_t limit = 0;
  int32_t ActivityID = 0;
  DESCRIBE(Item, PurchaseCost, limit, ActivityID)
};

struct DRDragonTreasureGift : GameDataRowBase {
  IntMap Item;
  IntMap PurchaseCost;
  std::string GiftName;
  int32_t limit = 0;
  DESCRIBE(Item, PurchaseCost, GiftName, limit)
};
