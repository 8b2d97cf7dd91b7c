// Rows of the player, plaza, recruit and ad tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRPlayerLevel : GameDataRowBase {
  int32_t Exp = 0;
  IntMap Award;
  DESCRIBE(Exp, Award)
};

struct DRPlazaExpression : GameDataRowBase {
  int32_t Type = 0;
  std::string Language;
  std::string Icon;
  DESCRIBE(Type, Language, Icon)
};

struct DRRecruitSys : GameDataRowBase {
  int32_t MainType = 0;
  int32_t Group = 0;
  int32_t Next = 0;
  int32_t Require = 0;
  int32_t Target = 0;
  int32_t Target2 = 0;
  std::string Desc;
  IntMap Award;
  bool IsShow = false;
  int32_t OrderInGroup = 0;
  int32_t IsTop = 0;
  bool IsDecor = false;
  DESCRIBE(MainType, Group, Next, Require, Target, Target2, Desc, Award, IsShow, OrderInGroup, IsTop, IsDecor)
};

struct DRRewardSet : GameDataRowBase {
  std::string Desc;
  IntMap Content;
  int32_t TimeLimit = 0;
  DESCRIBE(Desc, Content, TimeLimit)
};

struct DRRollAdLv : GameDataRowBase {
  int32_t RollLevel = 0;
  int32_t Time = 0;
  IntList RollRate;
  DESCRIBE(RollLevel, Time, RollRate)
};
