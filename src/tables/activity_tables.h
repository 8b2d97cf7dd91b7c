#pragma once
// Rows of the activity tables.
#include "tables/game_data_row_base.h"

struct DRActivityList : GameDataRowBase {
  std::string Name;
  std::string Banner;        // unused
  int32_t ActivityType = 0;  // page: TableDefine::ActivityType
  int32_t EntranceType = 0;  // FestivalType
  int32_t Type = 0;          // FestivalActivityType
  int32_t RelatId = 0;       // the group, type or id of its content in the table of its kind
  int32_t OpenTime = 0;      // begin and end of the first run; only the server reads them
  int32_t EndTime = 0;
  DESCRIBE(Name, Banner, ActivityType, EntranceType, Type, RelatId, OpenTime, EndTime)
};

struct DRActivity : GameDataRowBase {
  int32_t Type = 0;       // 1 daily medals, 2 weekly medals
  int32_t MedalsNum = 0;  // that open the box
  IntMap Award;
  std::string Icon;
  int32_t Level = 0;  // achievement level
  DESCRIBE(Type, MedalsNum, Award, Icon, Level)
};

struct DRActivityReward : GameDataRowBase {
  IntMap Content;  // items listed
  std::string Tittle;
  DESCRIBE(Content, Tittle)
};

struct DRActivitySignIn : GameDataRowBase {
  int32_t Group = 0;
  int32_t Day = 0;
  int32_t UIType = 0;  // 2: the special page
  IntMap Award;
  DESCRIBE(Group, Day, UIType, Award)
};

struct DRActivityRecharge : GameDataRowBase {
  int32_t Type = 0;  // ActivityList.RelatId
  std::string Desc;  // of a recharge step; empty: the usual text
  IntMap Award;
  float Recharge = 0;  // amount needed
  DESCRIBE(Type, Desc, Award, Recharge)
};

struct DRCoiledRecharge : GameDataRowBase {
  int32_t GroupSort = 0;  // group of the step
  int32_t GearSort = 0;   // unused
  int32_t Time = 0;       // unused
  float Condition = 0;    // amount needed
  IntMap Reward;
  DESCRIBE(GroupSort, GearSort, Time, Condition, Reward)
};

struct DRActivityVote : GameDataRowBase {
  std::string Name;
  std::string Icon;
  int32_t Group = 0;      // ActivityList.RelatId
  int32_t VoteItem = 0;   // what a vote costs
  IntMap VotePrize;       // for each vote, at once
  IntMap WinningPrize;    // for those who backed the winner
  IntList RoleId;         // candidates in order
  int32_t VoteTime = 0;   // end of voting
  int32_t ClearTime = 0;  // settlement
  DESCRIBE(Name, Icon, Group, VoteItem, VotePrize, WinningPrize, RoleId, VoteTime, ClearTime)
};
