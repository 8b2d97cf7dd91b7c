// Rows of the skill tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRSkill : GameDataRowBase {
  std::string Name;
  std::string Desc;
  int32_t active = 0;
  int32_t roleid = 0;
  IntList PreSkillId;
  int32_t PreAttribute = 0;
  int32_t UnlockLevel = 0;
  int32_t ReplaceId = 0;
  IntList MutexSkillId;
  int32_t MaxTimes = 0;
  int32_t BgType = 0;
  int32_t SkillWeight = 0;
  int32_t FailWeightModify = 0;
  int32_t MaxWeight = 0;
  IntList UnlockSkill;
  int32_t RecommendSkill = 0;
  DESCRIBE(Name, Desc, active, roleid, PreSkillId, PreAttribute, UnlockLevel, ReplaceId, MutexSkillId,
           MaxTimes, BgType, SkillWeight, FailWeightModify, MaxWeight, UnlockSkill, RecommendSkill)
};

struct DRSkillValue : GameDataRowBase {
  int32_t Condition = 0;
  int32_t Type = 0;
  float Param1 = 0;
  float Param2 = 0;
  float Param3 = 0;
  float Param4 = 0;
  float Param5 = 0;
  int32_t AttributeGrowUp = 0;
  std::string Desc;
  std::string Icon;
  std::string Name;
  int32_t SkillBeginSound = 0;
  int32_t HitSound = 0;
  DESCRIBE(Condition, Type, Param1, Param2, Param3, Param4, Param5, AttributeGrowUp, Desc, Icon, Name,
           SkillBeginSound, HitSound)
};

struct DRSkillSummon : GameDataRowBase {
  std::string Name;
  std::string Desc;
  std::string Model;
  float BaseAtk = 0;
  float BaseHp = 0;
  float AtkValue = 0;
  float HpValue = 0;
  int32_t Weapon = 0;
  float LifeTime = 0;
  int32_t MaxNum = 0;
  DESCRIBE(Name, Desc, Model, BaseAtk, BaseHp, AtkValue, HpValue, Weapon, LifeTime, MaxNum)
};
