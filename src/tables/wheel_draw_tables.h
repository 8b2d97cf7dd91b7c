#pragma once
// Rows of the wheel draw tables.
#include "tables/game_data_row_base.h"

struct DRWheelDraw : GameDataRowBase {
  int32_t LowPool = 0;       // WheelDrawPool.Group
  int32_t LowPoolItem = 0;   // price of a spin
  int32_t HighPool = 0;      // WheelDrawPool.Group
  int32_t HighPoolItem = 0;  // unused
  int32_t GiftBagType = 0;   // GiftBag.Type
  int32_t Ratio = 0;         // unused
  IntList Display;           // items in the showcase
  int32_t Mail = 0;          // unused
  DESCRIBE(LowPool, LowPoolItem, HighPool, HighPoolItem, GiftBagType, Ratio, Display, Mail)
};

struct DRWheelDrawPool : GameDataRowBase {
  int32_t Group = 0;
  int32_t Type = 0;  // 1 fixed, 2 one of Award is selected, 3 has a second form
  int32_t Weight = 0;
  IntMap Award;
  IntMap Award2;          // second form
  int32_t Guarantee = 0;  // unused
  DESCRIBE(Group, Type, Weight, Award, Award2, Guarantee)
};

struct DRWheelDrawItem : GameDataRowBase {
  int32_t SurplusAward = 0;  // high prizes left
  int32_t Num = 0;           // price of a spin then
  DESCRIBE(SurplusAward, Num)
};
