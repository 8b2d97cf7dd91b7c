// Rows of the constant, drop, audio and energy tables.
#pragma once

#include "tables/game_data_row_base.h"
#include "tables/parts.h"

struct DRConst : GameDataRowBase {
  std::string Desc;
  float Data = 0;
  DESCRIBE(Desc, Data)
};

// An item of a drop, from DropWeight: (item,count,weight).
struct DropEntry : WeightedItem {
  static constexpr PartForm kForm{.brackets = true};
  DESCRIBE_MORE(WeightedItem)
};
// Another drop that may be chosen, from DropIDWeight: (drop,weight).
struct DropChoice {
  int32_t Drop = 0, Weight = 0;
  static constexpr PartForm kForm{.brackets = true};
  DESCRIBE(Drop, Weight)
};

struct DRDrop : GameDataRowBase {
  int32_t DropType = 0;
  int32_t Count = 0;
  StringList DropIDWeight;
  std::string ShowTitle;
  StringList DropWeight;
  IntList Times;
  IntList DropIDWeight1;
  IntList DropIDWeight2;
  IntList DropIDWeight3;
  IntList DropWeight1;
  IntList DropWeight2;
  IntList DropWeight3;
  IntList DropTimes;
  DESCRIBE(DropType, Count, DropIDWeight, ShowTitle, DropWeight, Times, DropIDWeight1, DropIDWeight2,
           DropIDWeight3, DropWeight1, DropWeight2, DropWeight3, DropTimes)
};

struct DRAudio : GameDataRowBase {
  std::string Key;
  int32_t Type = 0;
  std::string AudioRes;
  int32_t LimitCount = 0;
  DESCRIBE(Key, Type, AudioRes, LimitCount)
};

struct DREnergy : GameDataRowBase {
  std::string Name;
  std::string Title;
  std::string Content;
  IntMap ItemNum;
  LongList Time;
  DESCRIBE(Name, Title, Content, ItemNum, Time)
};
