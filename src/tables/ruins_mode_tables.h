// Rows of the ruins mode tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRExploreLevel : GameDataRowBase {
  int32_t LevelId = 0;
  int32_t Type = 0;
  int32_t StoreyId = 0;
  int32_t Rows = 0;
  IntMap EventProbability;
  int32_t BonusPoints = 0;
  float AddHp = 0;
  float AddAtk = 0;
  float LevelAddHp = 0;
  float LevelAddAtk = 0;
  IntList BuffLevel;
  IntList WavesUp;
  DESCRIBE(LevelId, Type, StoreyId, Rows, EventProbability, BonusPoints, AddHp, AddAtk, LevelAddHp,
           LevelAddAtk, BuffLevel, WavesUp)
};

struct DRExploreData : GameDataRowBase {
  int32_t type = 0;
  IntList LevelGroups;
  int32_t ChooseSkillTimes = 0;
  DESCRIBE(type, LevelGroups, ChooseSkillTimes)
};

struct DRExploreCapsule : GameDataRowBase {
  int32_t Type = 0;
  int32_t SubType = 0;
  int32_t SkillValueID = 0;
  std::string Name;
  std::string Desc;
  std::string Icon;
  int32_t Quality = 0;
  float param1 = 0;
  int32_t Repeat = 0;
  int32_t Weight = 0;
  int32_t Price = 0;
  int32_t SkillType = 0;
  DESCRIBE(Type, SubType, SkillValueID, Name, Desc, Icon, Quality, param1, Repeat, Weight, Price, SkillType)
};

struct DRExploreEvent : GameDataRowBase {
  int32_t Type = 0;
  std::string Desc;
  IntList Sub_Events;
  int32_t Weight = 0;
  DESCRIBE(Type, Desc, Sub_Events, Weight)
};

struct DRExploreSubEvent : GameDataRowBase {
  int32_t Type = 0;
  std::string Story;
  std::string Desc;
  float Param1 = 0;
  int32_t Param2 = 0;
  std::string Tips;
  DESCRIBE(Type, Story, Desc, Param1, Param2, Tips)
};

struct DRExploreGoods : GameDataRowBase {
  IntMap Item;
  int32_t CoinId = 0;
  int32_t Price = 0;
  int32_t Lmt_Type = 0;
  int32_t Lmt_Times = 0;
  DESCRIBE(Item, CoinId, Price, Lmt_Type, Lmt_Times)
};

struct DRExplorePass : GameDataRowBase {
  int32_t Level = 0;
  int32_t Exp = 0;
  IntMap FreePresents;
  IntMap T1Presents;
  DESCRIBE(Level, Exp, FreePresents, T1Presents)
};

struct DRExplorePassSchedule : GameDataRowBase {
  int32_t SeasonType = 0;
  int32_t SeasonStart = 0;
  int32_t SeasonClosed = 0;
  int32_t ShopID = 0;
  DESCRIBE(SeasonType, SeasonStart, SeasonClosed, ShopID)
};

struct DRExploreTask : GameDataRowBase {
  int32_t Require = 0;
  int32_t Target = 0;
  IntMap Award;
  DESCRIBE(Require, Target, Award)
};

struct DRExploreShop : GameDataRowBase {
  int32_t CapsuleType = 0;
  DESCRIBE(CapsuleType)
};
