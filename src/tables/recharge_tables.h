// Rows of the recharge and shop tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRTopUpAccumulate : GameDataRowBase {
  int32_t Group = 0;
  int32_t Position = 0;
  int32_t TopUp = 0;
  IntMap Reward;
  DESCRIBE(Group, Position, TopUp, Reward)
};

struct DRTotalRecharge : GameDataRowBase {
  int32_t Group = 0;
  float Amount = 0;
  IntMap Award;
  DESCRIBE(Group, Amount, Award)
};

struct DRTrialShop : GameDataRowBase {
  int32_t Num = 0;
  IntMap Merchandise;
  float Price = 0;
  int32_t Times = 0;
  DESCRIBE(Num, Merchandise, Price, Times)
};

struct DRVoidShop : GameDataRowBase {
  int32_t Type = 0;
  int32_t Position = 0;
  StringIntMap Items;
  DESCRIBE(Type, Position, Items)
};
