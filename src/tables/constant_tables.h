#pragma once
// Rows of the constant, drop, audio and energy tables.
#include "tables/game_data_row_base.h"
#include "tables/parts.h"

struct DRConst : GameDataRowBase {
  std::string Desc;  // for designers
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
  // of DropWeight: 1 every entry, 2 one by weight, 3 each by its chance out of 100, 4 nothing
  int32_t DropType = 0;
  int32_t Count = 0;        // how often it is rolled
  StringList DropIDWeight;  // see DropChoice; when there are any, DropWeight does not count
  std::string ShowTitle;    // above its entries in the preview of a draw
  StringList DropWeight;    // see DropEntry
  IntList Times;            // unused
  IntList DropIDWeight1;    // the rule of a draw pool's row without entries, see data/shop/draw_pools.h
  IntList DropIDWeight2;    // unused
  IntList DropIDWeight3;    // unused
  IntList DropWeight1;      // items of a simple pick by weight
  IntList DropWeight2;      // their counts
  IntList DropWeight3;      // their weights
  IntList DropTimes;        // unused
  DESCRIBE(DropType, Count, DropIDWeight, ShowTitle, DropWeight, Times, DropIDWeight1, DropIDWeight2,
           DropIDWeight3, DropWeight1, DropWeight2, DropWeight3, DropTimes)
};

struct DRAudio : GameDataRowBase {
  std::string Key;   // what code plays; only once in the table
  int32_t Type = 0;  // 1 voice, 2 music, 3 sound, 4 weapon sound
  std::string AudioRes;
  int32_t LimitCount = 0;  // most plays at once; more are dropped
  DESCRIBE(Key, Type, AudioRes, LimitCount)
};

struct DREnergy : GameDataRowBase {
  std::string Name;
  std::string Title;    // unused
  std::string Content;  // unused
  IntMap ItemNum;
  LongList Time;  // the first is the second of the day (UTC) at which it is served
  DESCRIBE(Name, Title, Content, ItemNum, Time)
};
