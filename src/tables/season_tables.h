// Rows of the season and server tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRSeasonReward : GameDataRowBase {
  int32_t Type = 0;
  int32_t Level = 0;
  int32_t Exp = 0;
  bool Loop = false;
  IntMap FreePresents;
  IntMap T1Presents;
  IntMap T2Presents;
  int32_t Times = 0;
  DESCRIBE(Type, Level, Exp, Loop, FreePresents, T1Presents, T2Presents, Times)
};

struct DRSeasonSchedule : GameDataRowBase {
  int32_t SeasonType = 0;
  std::string Name;
  int32_t SeasonStart = 0;
  int32_t SeasonClosed = 0;
  int32_t RewardType = 0;
  IntList ShopID;
  DESCRIBE(SeasonType, Name, SeasonStart, SeasonClosed, RewardType, ShopID)
};

struct DRServerConfig : GameDataRowBase {
  std::string Name;
  bool IsShow = false;
  std::string Url;
  bool IsDefault = false;
  DESCRIBE(Name, IsShow, Url, IsDefault)
};
