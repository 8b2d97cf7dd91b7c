// Rows of the wheel draw tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRWheelDraw : GameDataRowBase {
  int32_t LowPool = 0;
  int32_t LowPoolItem = 0;
  int32_t HighPool = 0;
  int32_t HighPoolItem = 0;
  int32_t GiftBagType = 0;
  int32_t Ratio = 0;
  IntList Display;
  int32_t Mail = 0;
  DESCRIBE(LowPool, LowPoolItem, HighPool, HighPoolItem, GiftBagType, Ratio, Display, Mail)
};

struct DRWheelDrawPool : GameDataRowBase {
  int32_t Group = 0;
  int32_t Type = 0;
  int32_t Weight = 0;
  IntMap Award;
  IntMap Award2;
  int32_t Guarantee = 0;
  DESCRIBE(Group, Type, Weight, Award, Award2, Guarantee)
};

struct DRWheelDrawItem : GameDataRowBase {
  int32_t SurplusAward = 0;
  int32_t Num = 0;
  DESCRIBE(SurplusAward, Num)
};
