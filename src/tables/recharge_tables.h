#pragma once
// Rows of the recharge and shop tables.
#include "tables/game_data_row_base.h"

struct DRTopUpAccumulate : GameDataRowBase {
  int32_t Group = 0;     // only 1 is shown
  int32_t Position = 0;  // unused
  int32_t TopUp = 0;     // top-ups in the cycle; that of the last row is its length
  IntMap Reward;
  DESCRIBE(Group, Position, TopUp, Reward)
};

struct DRTotalRecharge : GameDataRowBase {
  int32_t Group = 0;  // ActivityList.RelatId
  float Amount = 0;   // dollars
  IntMap Award;
  DESCRIBE(Group, Amount, Award)
};

// Nothing reads this table yet.
struct DRTrialShop : GameDataRowBase {
  int32_t Num = 0;
  IntMap Merchandise;
  float Price = 0;
  int32_t Times = 0;
  DESCRIBE(Num, Merchandise, Price, Times)
};

// A position of the void shop (Type 1) or the crystal shop (2). Items: "item_count_price_limit" → weight.
struct DRVoidShop : GameDataRowBase {
  int32_t Type = 0;
  int32_t Position = 0;
  StringIntMap Items;
  DESCRIBE(Type, Position, Items)
};
