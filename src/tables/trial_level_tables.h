#pragma once
// Rows of the trial level and UI image tables.
#include "tables/game_data_row_base.h"

struct DRTrialLevel : GameDataRowBase {
  std::string Name;       // unused
  IntList LevelId;        // the first is played
  IntMap FirstTreasure;   // claimed once
  IntMap NormalTreasure;  // of every victory and sweep
  float AtkGrow = 0;      // factor
  float HpGrow = 0;       // factor
  DESCRIBE(Name, LevelId, FirstTreasure, NormalTreasure, AtkGrow, HpGrow)
};

struct DRUIImg : GameDataRowBase {
  std::string Name;       // picture; empty: none
  int32_t StartTime = 0;  // Unix seconds
  int32_t LastTime = 0;   // seconds
  DESCRIBE(Name, StartTime, LastTime)
};
