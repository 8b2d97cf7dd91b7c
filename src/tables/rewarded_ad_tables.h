#pragma once
// Rows of the rewarded-ad tables.
#include "tables/game_data_row_base.h"

struct DRAdControl : GameDataRowBase {
  int32_t Type = 0;            // AdControlType
  int32_t TotalChance = 0;     // uses in all
  int32_t ContinueChance = 0;  // uses in a row before the wait
  int32_t CD = 0;              // minutes to wait
  DESCRIBE(Type, TotalChance, ContinueChance, CD)
};

struct DRAdCumulative : GameDataRowBase {
  int32_t AdNumber = 0;  // ads watched in all
  IntMap Reward;
  int32_t Privilege = 0;     // row of KeyEvolved; 0: none
  int32_t ShowAdNumber = 0;  // length of the bar, from the milestone before
  DESCRIBE(AdNumber, Reward, Privilege, ShowAdNumber)
};

struct DRAdResource : GameDataRowBase {
  int32_t Type = 0;   // TableDefine::AdResType
  int32_t Order = 0;  // unused
  IntMap Reward;
  int32_t CD = 0;  // seconds until the next can be claimed
  std::string Desc;
  DESCRIBE(Type, Order, Reward, CD, Desc)
};

// Nothing reads this table yet.
struct DRAdvertiseLimit : GameDataRowBase {
  std::string Name;
  int32_t LimitedTime = 0;
  int32_t Limited = 0;
  int32_t Interval = 0;
  int32_t MaxTimes = 0;
  DESCRIBE(Name, LimitedTime, Limited, Interval, MaxTimes)
};
