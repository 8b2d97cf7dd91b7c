#pragma once
// Rows of the player, plaza, recruit and ad tables.
#include "tables/game_data_row_base.h"

struct DRPlayerLevel : GameDataRowBase {
  int32_t Exp = 0;  // to the next level
  IntMap Award;
  DESCRIBE(Exp, Award)
};

struct DRPlazaExpression : GameDataRowBase {
  int32_t Type = 0;      // 1 emoji, 2 phrase
  std::string Language;  // text
  std::string Icon;
  DESCRIBE(Type, Language, Icon)
};

struct DRRecruitSys : GameDataRowBase {
  int32_t MainType = 0;  // 26 and 27: the target is a quality
  int32_t Group = 0;     // unused
  int32_t Next = 0;      // task that follows in its chain; 0: it is the last
  int32_t Require = 0;   // progress needed
  int32_t Target = 0;    // shown in the description
  int32_t Target2 = 0;   // unused
  std::string Desc;
  IntMap Award;
  bool IsShow = false;
  int32_t OrderInGroup = 0;  // unused
  int32_t IsTop = 0;         // order, ascending
  bool IsDecor = false;
  DESCRIBE(MainType, Group, Next, Require, Target, Target2, Desc, Award, IsShow, OrderInGroup, IsTop, IsDecor)
};

struct DRRewardSet : GameDataRowBase {
  std::string Desc;  // unused
  IntMap Content;
  int32_t TimeLimit = 0;  // unused
  DESCRIBE(Desc, Content, TimeLimit)
};

struct DRRollAdLv : GameDataRowBase {
  int32_t RollLevel = 0;
  int32_t Time = 0;  // ads to the next level
  IntList RollRate;  // percent of each prize
  DESCRIBE(RollLevel, Time, RollRate)
};
