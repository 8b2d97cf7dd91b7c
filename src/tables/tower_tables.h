// Rows of the tower and challenge tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRChallengeData : GameDataRowBase {
  IntList LevelGroups;
  IntList BuffLevel;
  int32_t ChooseSkillTimes = 0;
  int32_t AddHp = 0;
  int32_t AddAtk = 0;
  int32_t LevelAddHp = 0;
  int32_t LevelAddAtk = 0;
  int32_t MoveDef = 0;
  int32_t DebuffTimeReduce = 0;
  IntList EnemyInterval;
  IntList EnemyNum;
  IntList WavesUp;
  IntMap JoinReward;
  IntMap VictoryReward;
  DESCRIBE(LevelGroups, BuffLevel, ChooseSkillTimes, AddHp, AddAtk, LevelAddHp, LevelAddAtk, MoveDef,
           DebuffTimeReduce, EnemyInterval, EnemyNum, WavesUp, JoinReward, VictoryReward)
};

struct DRChallengeMonsterEffect : GameDataRowBase {
  std::string Name;
  std::string Desc;
  std::string Icon;
  int32_t Quality = 0;
  int32_t Type = 0;
  float param1 = 0;
  float param2 = 0;
  IntList TriggerSkill;
  std::string TriggerSkillValue;
  DESCRIBE(Name, Desc, Icon, Quality, Type, param1, param2, TriggerSkill, TriggerSkillValue)
};

struct DRActivityChallenge : GameDataRowBase {
  int32_t Group = 0;
  int32_t Sort = 0;
  int32_t LastTime = 0;
  float Rate = 0;
  IntList LevelType;
  DESCRIBE(Group, Sort, LastTime, Rate, LevelType)
};
