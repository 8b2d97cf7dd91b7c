// Rows of the trial level and UI image tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRTrialLevel : GameDataRowBase {
  std::string Name;
  IntList LevelId;
  IntMap FirstTreasure;
  IntMap NormalTreasure;
  float AtkGrow = 0;
  float HpGrow = 0;
  DESCRIBE(Name, LevelId, FirstTreasure, NormalTreasure, AtkGrow, HpGrow)
};

struct DRUIImg : GameDataRowBase {
  std::string Name;
  int32_t StartTime = 0;
  int32_t LastTime = 0;
  DESCRIBE(Name, StartTime, LastTime)
};
