#pragma once
// Rows of the ruins mode tables.
#include "tables/game_data_row_base.h"

struct DRExploreLevel : GameDataRowBase {
  int32_t LevelId = 0;      // the main level that must have been won; the highest one counts
  int32_t Type = 0;         // ExploreData row of its fights
  int32_t StoreyId = 0;     // 1 to 4
  int32_t Rows = 0;         // the row of the map that it describes, from 1
  IntMap EventProbability;  // RuinsCellType → weight
  int32_t BonusPoints = 0;  // ruins points for a victory
  float AddHp = 0;          // share, see EnemyRaise
  float AddAtk = 0;
  float LevelAddHp = 0;   // share for each battle won in the season
  float LevelAddAtk = 0;  // share for each battle won in the season
  IntList BuffLevel;      // qualities of the enemies' random effects
  IntList WavesUp;        // {hit points added, then percent}
  DESCRIBE(LevelId, Type, StoreyId, Rows, EventProbability, BonusPoints, AddHp, AddAtk, LevelAddHp,
           LevelAddAtk, BuffLevel, WavesUp)
};

struct DRExploreData : GameDataRowBase {
  int32_t type = 0;              // unused
  IntList LevelGroups;           // levels to draw from; as many as a row has cells
  int32_t ChooseSkillTimes = 0;  // skill choices of the battle
  DESCRIBE(type, LevelGroups, ChooseSkillTimes)
};

struct DRExploreCapsule : GameDataRowBase {
  int32_t Type = 0;     // 0 capsule, else pill
  int32_t SubType = 0;  // 0: Desc with param1, else the text of its SkillValue
  int32_t SkillValueID = 0;
  std::string Name;
  std::string Desc;
  std::string Icon;
  int32_t Quality = 0;
  float param1 = 0;
  int32_t Repeat = 0;  // above 0: counts once for each one held
  int32_t Weight = 0;
  int32_t Price = 0;
  // 2 joins the run's skills before the heroes load, 3 changes them then, else acts afterwards
  int32_t SkillType = 0;
  DESCRIBE(Type, SubType, SkillValueID, Name, Desc, Icon, Quality, param1, Repeat, Weight, Price, SkillType)
};

struct DRExploreEvent : GameDataRowBase {
  int32_t Type = 0;  // RuinsCellType: an event or a supply
  std::string Desc;
  IntList Sub_Events;  // its choices: at most one that lets pick capsules, and one that gives some
  int32_t Weight = 0;
  DESCRIBE(Type, Desc, Sub_Events, Weight)
};

struct DRExploreSubEvent : GameDataRowBase {
  int32_t Type = 0;  // ExploreSubEvent_Type; the names tell what happens to blood and coins
  std::string Story;
  std::string Desc;    // text with places for Param1 and Param2
  float Param1 = 0;    // amount, or share of the blood
  int32_t Param2 = 0;  // capsules
  std::string Tips;    // shown after the choice
  DESCRIBE(Type, Story, Desc, Param1, Param2, Tips)
};

struct DRExploreGoods : GameDataRowBase {
  IntMap Item;
  int32_t CoinId = 0;    // unused
  int32_t Price = 0;     // medals
  int32_t Lmt_Type = 0;  // the limit is for 0 a season, 1 a day, else a week
  int32_t Lmt_Times = 0;
  DESCRIBE(Item, CoinId, Price, Lmt_Type, Lmt_Times)
};

struct DRExplorePass : GameDataRowBase {
  int32_t Level = 0;
  int32_t Exp = 0;  // points that this level takes
  IntMap FreePresents;
  IntMap T1Presents;  // of the paid tier
  DESCRIBE(Level, Exp, FreePresents, T1Presents)
};

struct DRExplorePassSchedule : GameDataRowBase {
  int32_t SeasonType = 0;  // unused
  int32_t SeasonStart = 0;
  int32_t SeasonClosed = 0;  // server time, seconds; 0: it ends with each season of the ruins
  int32_t ShopID = 0;        // unused
  DESCRIBE(SeasonType, SeasonStart, SeasonClosed, ShopID)
};

struct DRExploreTask : GameDataRowBase {
  int32_t Require = 0;  // unused
  int32_t Target = 0;   // points
  IntMap Award;
  DESCRIBE(Require, Target, Award)
};

// One shelf of a shop cell.
struct DRExploreShop : GameDataRowBase {
  int32_t CapsuleType = 0;
  DESCRIBE(CapsuleType)
};
