#pragma once
// Rows of the seven-day and sign-in tables.
#include "tables/game_data_row_base.h"

struct DRSevenDays : GameDataRowBase {
  int32_t Days = 0;      // 1 to 7
  int32_t Position = 0;  // unused
  int32_t Jump = 0;      // where its button leads
  int32_t TaskType = 0;  // 26 and 27: the target is a quality
  int32_t Require = 0;   // progress needed
  int32_t Target = 0;    // shown in the description
  int32_t Target2 = 0;   // unused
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
  int32_t Group = 0;      // only 1 is shown
  int32_t NextGroup = 0;  // unused
  int32_t Days = 0;       // 1 to 7
  IntMap Reward;
  DESCRIBE(Group, NextGroup, Days, Reward)
};

struct DRSignInCumulative : GameDataRowBase {
  int32_t Group = 0;
  int32_t NextGroup = 0;  // unused
  int32_t Position = 0;   // unused
  int32_t Require = 0;    // days in all; that of the last row is the length of a cycle
  IntMap Reward;
  DESCRIBE(Group, NextGroup, Position, Require, Reward)
};

struct DRSeveralDaysReward : GameDataRowBase {
  std::string Title;         // unused
  int32_t Type = 0;          // unused
  int32_t Group = 0;         // ActivitySignIn.Group
  std::string Icon;          // unused
  std::string Banner;        // unused
  int32_t LastTime = 0;      // days on sale
  int32_t DisclaimTime = 0;  // days from the purchase in which it pays
  int32_t ShopID = 0;
  int32_t FunctionCfgID = 0;  // unused
  DESCRIBE(Title, Type, Group, Icon, Banner, LastTime, DisclaimTime, ShopID, FunctionCfgID)
};
