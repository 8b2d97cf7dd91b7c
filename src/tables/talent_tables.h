// Rows of the talent, target and task tables.
#pragma once

#include "tables/game_data_row_base.h"

// Holds plain data rows for choosing targets, for tasks and for activity rewards; each struct
// names its fields again in DESCRIBE in the order of declaration, so a new field belongs in both
// places.
struct DRTarget : GameDataRowBase {
  int32_t TargetType = 0;
  int32_t TargetData = 0;
  int32_t targetCamp = 0;
  DESCRIBE(TargetType, TargetData, targetCamp)
};

struct DRTask : GameDataRowBase {
  int32_t Type = 0;
  // What is counted; with 26 and 27 the target is a quality.
  int32_t MainType = 0;
  int32_t TagGroup = 0;
  int32_t Group = 0;
  // 0: no task follows.
  int32_t Next = 0;
  int32_t Jump = 0;
  // Progress needed, while Target is the number that the description shows.
  int32_t Require = 0;
  int32_t Target = 0;
  int32_t Target2 = 0;
  int32_t TargetTask = 0;
  std::string Desc;
  int32_t Medals = 0;
  IntMap Award;
  IntList OpenLevel;
  bool IsShow = false;
  int32_t OrderInGroup = 0;
  std::string GroupName;
  int32_t SeasonExp = 0;
  int32_t GuildExp = 0;
  DESCRIBE(Type, MainType, TagGroup, Group, Next, Jump, Require, Target, Target2, TargetTask, Desc, Medals,
           Award, OpenLevel, IsShow, OrderInGroup, GroupName, SeasonExp, GuildExp)
};

struct DRTargetActivity : GameDataRowBase {
  int32_t Type = 0;
  // Counted in medals, as in DRTask::Medals.
  int32_t ActivityNum = 0;
  IntMap Award;
  DESCRIBE(Type, ActivityNum, Award)
};
