#pragma once
// Rows of the skill tables.
#include "tables/game_data_row_base.h"

struct DRSkill : GameDataRowBase {
  std::string Name;
  std::string Desc;
  int32_t active = 0;        // 0: never offered
  int32_t roleid = 0;        // hero it belongs to; 0: general
  IntList PreSkillId;        // offered once each was picked as often as it stands here
  int32_t PreAttribute = 0;  // damage type that some hero's weapon must have; 0: any
  int32_t UnlockLevel = 0;   // of its hero
  int32_t ReplaceId = 0;     // skill that is not offered beside this one
  IntList MutexSkillId;      // once one of these is picked, this is no longer offered
  int32_t MaxTimes = 0;      // picks; 0: without end
  int32_t BgType = 0;        // 1 normal, 2 super, 3 a third look
  int32_t SkillWeight = 0;
  int32_t FailWeightModify = 0;  // added to the weight for each defeat of the player
  int32_t MaxWeight = 0;         // 0: without end
  IntList UnlockSkill;           // skills that follow from it
  int32_t RecommendSkill = 0;    // above 0: has a badge
  bool OnlyPushes = false;       // not offered where pushing does not help
  DESCRIBE(Name, Desc, active, roleid, PreSkillId, PreAttribute, UnlockLevel, ReplaceId, MutexSkillId,
           MaxTimes, BgType, SkillWeight, FailWeightModify, MaxWeight, UnlockSkill, RecommendSkill,
           OnlyPushes)
};

struct DRSkillValue : GameDataRowBase {
  int32_t Condition = 0;  // TableDefine::Skill::ValueCondition
  int32_t Type = 0;       // what happens; the weapon, hero, wall or screen concerned knows its numbers
  float Param1 = 0;
  float Param2 = 0;
  float Param3 = 0;
  float Param4 = 0;
  float Param5 = 0;
  int32_t AttributeGrowUp = 0;  // BaseWeaponUIAttrType that it raises
  std::string Desc;             // "1,,text": formats of the parameters (1: percent), then the text
  std::string Icon;
  std::string Name;
  int32_t SkillBeginSound = 0;
  int32_t HitSound = 0;  // unused
  DESCRIBE(Condition, Type, Param1, Param2, Param3, Param4, Param5, AttributeGrowUp, Desc, Icon, Name,
           SkillBeginSound, HitSound)
};

struct DRSkillSummon : GameDataRowBase {
  std::string Name;   // unused
  std::string Desc;   // unused
  std::string Model;  // unused
  float BaseAtk = 0;  // attack = AtkValue × the weapon's damage + BaseAtk
  float BaseHp = 0;   // hit points = HpValue × equipment attack + BaseHp
  float AtkValue = 0;
  float HpValue = 0;
  int32_t Weapon = 0;
  float LifeTime = 0;  // seconds
  int32_t MaxNum = 0;  // at once
  DESCRIBE(Name, Desc, Model, BaseAtk, BaseHp, AtkValue, HpValue, Weapon, LifeTime, MaxNum)
};
