// Rows of the rewarded-ad tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRAdControl : GameDataRowBase {
  int32_t Type = 0;
  int32_t TotalChance = 0;
  int32_t ContinueChance = 0;
  int32_t CD = 0;
  DESCRIBE(Type, TotalChance, ContinueChance, CD)
};

struct DRAdCumulative : GameDataRowBase {
  int32_t AdNumber = 0;
  IntMap Reward;
  int32_t Privilege = 0;
  int32_t ShowAdNumber = 0;
  DESCRIBE(AdNumber, Reward, Privilege, ShowAdNumber)
};

struct DRAdResource : GameDataRowBase {
  int32_t Type = 0;
  int32_t Order = 0;
  IntMap Reward;
  int32_t CD = 0;
  std::string Desc;
  DESCRIBE(Type, Order, Reward, CD, Desc)
};

struct DRAdvertiseLimit : GameDataRowBase {
  std::string Name;
  int32_t LimitedTime = 0;
  int32_t Limited = 0;
  int32_t Interval = 0;
  int32_t MaxTimes = 0;
  DESCRIBE(Name, LimitedTime, Limited, Interval, MaxTimes)
};
