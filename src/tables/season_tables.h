#pragma once
// Rows of the season and server tables.
#include "tables/game_data_row_base.h"

struct DRSeasonReward : GameDataRowBase {
  int32_t Type = 0;   // of the season
  int32_t Level = 0;  // of the pass
  int32_t Exp = 0;    // to the next level
  bool Loop = false;  // can be claimed again for each level beyond
  IntMap FreePresents;
  IntMap T1Presents;  // of the first paid tier
  IntMap T2Presents;  // of the second paid tier
  int32_t Times = 0;  // claims of a Loop row
  DESCRIBE(Type, Level, Exp, Loop, FreePresents, T1Presents, T2Presents, Times)
};

struct DRSeasonSchedule : GameDataRowBase {
  int32_t SeasonType = 0;  // unused
  std::string Name;
  int32_t SeasonStart = 0;  // of its first run, at a midnight; the table then repeats
  int32_t SeasonClosed = 0;
  int32_t RewardType = 0;  // Type of its SeasonReward rows
  IntList ShopID;          // {first paid tier, second}
  DESCRIBE(SeasonType, Name, SeasonStart, SeasonClosed, RewardType, ShopID)
};

// Nothing reads this table yet.
struct DRServerConfig : GameDataRowBase {
  std::string Name;
  bool IsShow = false;
  std::string Url;
  bool IsDefault = false;
  DESCRIBE(Name, IsShow, Url, IsDefault)
};
