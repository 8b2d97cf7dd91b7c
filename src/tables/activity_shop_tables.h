#pragma once
// Rows of the activity shop and draw tables.
#include "tables/game_data_row_base.h"

struct DRActivityShop : GameDataRowBase {
  int32_t OpenType = 0;     // unused
  int32_t RefreshType = 0;  // the period of its limits; 0: none
  int32_t GoodsType = 0;    // unused
  IntList GoodsGroup;       // unused
  int32_t RefreshTime = 0;  // unused
  IntMap Unlock;            // unused
  int32_t StartTime = 0;    // unused
  int32_t EndTime = 0;      // unused
  IntList ShowCost;         // currencies shown at the top
  DESCRIBE(OpenType, RefreshType, GoodsType, GoodsGroup, RefreshTime, Unlock, StartTime, EndTime, ShowCost)
};

struct DRActivityGoods : GameDataRowBase {
  IntMap Item;
  int32_t CoinId = 0;  // currency that pays for it
  int32_t Price = 0;
  int32_t Discount = 0;  // tenths to pay; 0: all
  int32_t Lmt_Times = 0;
  IntMap Unlock;        // condition → value; 4: guild level
  int32_t ShopID = 0;   // ActivityShop row
  int32_t Group = 0;    // unused
  int32_t Weight = 0;   // unused
  bool IsShow = false;  // unused
  DESCRIBE(Item, CoinId, Price, Discount, Lmt_Times, Unlock, ShopID, Group, Weight, IsShow)
};

struct DRActivityGacha : GameDataRowBase {
  std::string Name;            // unused
  std::string Desc;            // unused
  int32_t Type = 0;            // unused
  IntMap Cost;                 // of one draw
  int32_t Content = 0;         // Drop row with the cards
  int32_t GuaranteeTimes = 0;  // unused
  int32_t BoxGuarantee = 0;    // unused
  int32_t DropTimes = 0;       // cards on the board
  IntStringMap CardsPrize;     // draws → ItemCount
  DESCRIBE(Name, Desc, Type, Cost, Content, GuaranteeTimes, BoxGuarantee, DropTimes, CardsPrize)
};

struct DRDragonTreasureData : GameDataRowBase {
  int32_t ActivityID = 0;     // ActivityList.RelatId
  int32_t NumbeRofLayer = 0;  // from 1
  StringList DropWeight;      // slots, see WeightedItem
  int32_t MinNumeber = 0;     // unused
  IntList BigRewardID;        // items marked as the big reward
  IntMap DrawCost;            // of one draw; its item is the draw currency
  DESCRIBE(ActivityID, NumbeRofLayer, DropWeight, MinNumeber, BigRewardID, DrawCost)
};

struct DRDragonTreasureReward : GameDataRowBase {
  int32_t NumberofRounds = 0;
  IntMap Award;
  int32_t ActivityID = 0;  // ActivityList.RelatId
  DESCRIBE(NumberofRounds, Award, ActivityID)
};

struct DRDragonTreasureOptional : GameDataRowBase {
  IntMap Award;
  int32_t UnlockRounds = 0;  // the first round in which it can be picked
  int32_t limit = 0;         // how often it can be picked
  int32_t ActivityID = 0;    // ActivityList.RelatId
  DESCRIBE(Award, UnlockRounds, limit, ActivityID)
};

struct DRDragonTreasureTask : GameDataRowBase {
  int32_t NumberofCoins = 0;  // draw currency spent
  IntMap Award;
  DESCRIBE(NumberofCoins, Award)
};

struct DRDragonTreasureShop : GameDataRowBase {
  IntMap Item;
  IntMap PurchaseCost;
  int32_t limit = 0;
  int32_t ActivityID = 0;  // ActivityList.RelatId
  DESCRIBE(Item, PurchaseCost, limit, ActivityID)
};

struct DRDragonTreasureGift : GameDataRowBase {
  IntMap Item;
  IntMap PurchaseCost;
  std::string GiftName;
  int32_t limit = 0;
  DESCRIBE(Item, PurchaseCost, GiftName, limit)
};
