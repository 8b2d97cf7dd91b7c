// Rows of the seven-day and sign-in tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRSevenDays : GameDataRowBase {
  int32_t Days = 0;
  int32_t Position = 0;
  int32_t Jump = 0;
  int32_t TaskType = 0;
  int32_t Require = 0;
  int32_t Target = 0;
  int32_t Target2 = 0;
  std::string Desc;
  IntMap Award;
  int32_t Medal = 0;
  DESCRIBE(Days, Position, Jump, TaskType, Require, Target, Target2, Desc, Award, Medal)
};

struct DRSevenDaysReward : GameDataRowBase {
  int32_t Medals = 0;
  IntMap Award;
  DESCRIBE(Medals, Award)
};

struct DRSignInAward : GameDataRowBase {
  int32_t Group = 0;
  int32_t NextGroup = 0;
  int32_t Days = 0;
  IntMap Reward;
  DESCRIBE(Group, NextGroup, Days, Reward)
};

struct DRSignInCumulative : GameDataRowBase {
  int32_t Group = 0;
  int32_t NextGroup = 0;
  int32_t Position = 0;
  int32_t Require = 0;
  IntMap Reward;
  DESCRIBE(Group, NextGroup, Position, Require, Reward)
};

struct DRSeveralDaysReward : GameDataRowBase {
  std::string Title;
  int32_t Type = 0;
  int32_t Group = 0;
  std::string Icon;
  std::string Banner;
  int32_t LastTime = 0;
  int32_t DisclaimTime = 0;
  int32_t ShopID = 0;
  int32_t FunctionCfgID = 0;
  DESCRIBE(Title, Type, Group, Icon, Banner, LastTime, DisclaimTime, ShopID, FunctionCfgID)
};
