#pragma once
// Rows of the tower and challenge tables.
#include "tables/game_data_row_base.h"

struct DRChallengeData : GameDataRowBase {
  IntList LevelGroups;           // levels of which one is picked
  IntList BuffLevel;             // qualities of the enemies' random effects
  int32_t ChooseSkillTimes = 0;  // skill choices of the run on this floor
  int32_t AddHp = 0;             // percent, see EnemyRaise
  int32_t AddAtk = 0;
  int32_t LevelAddHp = 0;        // percent for each floor reached
  int32_t LevelAddAtk = 0;       // percent for each floor reached
  int32_t MoveDef = 0;           // percent added to Enemy.Weight
  int32_t DebuffTimeReduce = 0;  // percent
  IntList EnemyInterval;         // of normal groups by wave, in steps of 2 s
  IntList EnemyNum;              // {amount of each normal group}
  IntList WavesUp;               // {hit points added, then percent}
  IntMap JoinReward;             // of the floor where the run ends
  IntMap VictoryReward;          // of each floor below
  DESCRIBE(LevelGroups, BuffLevel, ChooseSkillTimes, AddHp, AddAtk, LevelAddHp, LevelAddAtk, MoveDef,
           DebuffTimeReduce, EnemyInterval, EnemyNum, WavesUp, JoinReward, VictoryReward)
};

struct DRChallengeMonsterEffect : GameDataRowBase {
  std::string Name;
  std::string Desc;
  std::string Icon;
  int32_t Quality = 0;  // 1 to 3
  int32_t Type = 0;     // 1000 fury; others belong to the skill of that type
  float param1 = 0;
  float param2 = 0;
  IntList TriggerSkill;
  std::string TriggerSkillValue;  // see TriggerCondition
  DESCRIBE(Name, Desc, Icon, Quality, Type, param1, param2, TriggerSkill, TriggerSkillValue)
};

struct DRActivityChallenge : GameDataRowBase {
  int32_t Group = 0;     // ActivityList.RelatId
  int32_t Sort = 0;      // unused
  int32_t LastTime = 0;  // seconds; the slices of a group follow one another
  float Rate = 0;        // unused
  IntList LevelType;     // kinds of levels that count in this slice
  DESCRIBE(Group, Sort, LastTime, Rate, LevelType)
};
