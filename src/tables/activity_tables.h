// Rows of the activity tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRActivityList : GameDataRowBase {
  std::string Name;
  std::string Banner;
  int32_t ActivityType = 0;
  int32_t EntranceType = 0;
  int32_t Type = 0;
  int32_t RelatId = 0;
  int32_t OpenTime = 0;
  int32_t EndTime = 0;
  DESCRIBE(Name, Banner, ActivityType, EntranceType, Type, RelatId, OpenTime, EndTime)
};

struct DRActivity : GameDataRowBase {
  int32_t Type = 0;
  int32_t MedalsNum = 0;
  IntMap Award;
  std::string Icon;
  int32_t Level = 0;
  DESCRIBE(Type, MedalsNum, Award, Icon, Level)
};

struct DRActivityReward : GameDataRowBase {
  IntMap Content;
  std::string Tittle;
  DESCRIBE(Content, Tittle)
};

struct DRActivitySignIn : GameDataRowBase {
  int32_t Group = 0;
  int32_t Day = 0;
  int32_t UIType = 0;
  IntMap Award;
  DESCRIBE(Group, Day, UIType, Award)
};

struct DRActivityRecharge : GameDataRowBase {
  int32_t Type = 0;
  std::string Desc;
  IntMap Award;
  float Recharge = 0;
  DESCRIBE(Type, Desc, Award, Recharge)
};

struct DRCoiledRecharge : GameDataRowBase {
  int32_t GroupSort = 0;
  int32_t GearSort = 0;
  int32_t Time = 0;
  float Condition = 0;
  IntMap Reward;
  DESCRIBE(GroupSort, GearSort, Time, Condition, Reward)
};

struct DRActivityVote : GameDataRowBase {
  std::string Name;
  std::string Icon;
  int32_t Group = 0;
  int32_t VoteItem = 0;
  IntMap VotePrize;
  IntMap WinningPrize;
  IntList RoleId;
  int32_t VoteTime = 0;
  int32_t ClearTime = 0;
  DESCRIBE(Name, Icon, Group, VoteItem, VotePrize, WinningPrize, RoleId, VoteTime, ClearTime)
};
