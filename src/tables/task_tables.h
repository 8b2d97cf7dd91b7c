#pragma once
// Rows of the target and task tables.
#include "tables/game_data_row_base.h"

struct DRTarget : GameDataRowBase {
  // 1 and 2 nearest and farthest from the wall, 3 and 4 most and fewest hit points, 5 and 6 nearest and
  // farthest from the owner, 9 random
  int32_t TargetType = 0;
  int32_t TargetData = 0;  // how many
  int32_t targetCamp = 0;  // unused
  DESCRIBE(TargetType, TargetData, targetCamp)
};

struct DRTask : GameDataRowBase {
  int32_t Type = 0;      // TableDefine::TaskType
  int32_t MainType = 0;  // what is counted; 26 and 27: the target is a quality
  int32_t TagGroup = 0;  // tab
  int32_t Group = 0;
  int32_t Next = 0;        // 0: none
  int32_t Jump = 0;        // SkipType
  int32_t Require = 0;     // progress needed
  int32_t Target = 0;      // shown in the description
  int32_t Target2 = 0;     // unused
  int32_t TargetTask = 0;  // recruit it belongs to
  std::string Desc;
  int32_t Medals = 0;
  IntMap Award;
  IntList OpenLevel;  // unused
  bool IsShow = false;
  int32_t OrderInGroup = 0;  // unused
  std::string GroupName;     // text
  int32_t SeasonExp = 0;     // for the season pass
  int32_t GuildExp = 0;      // reputation for the guild
  DESCRIBE(Type, MainType, TagGroup, Group, Next, Jump, Require, Target, Target2, TargetTask, Desc, Medals,
           Award, OpenLevel, IsShow, OrderInGroup, GroupName, SeasonExp, GuildExp)
};

struct DRTargetActivity : GameDataRowBase {
  int32_t Type = 0;         // TableDefine::TaskType
  int32_t ActivityNum = 0;  // medals
  IntMap Award;
  DESCRIBE(Type, ActivityNum, Award)
};
