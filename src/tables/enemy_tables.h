// Rows of the enemy, buff and attribute tables.
#pragma once

#include "tables/game_data_row_base.h"
#include "tables/parts.h"

// When a trigger weapon acts, from TriggerSkillValue; the places are those of TriggerSkill.
struct TriggerCondition {
  int32_t Type = 0;  // EnemyTriggerSkillType
  float Value = 0;
  static constexpr PartForm kForm{.by = ':', .least = 1, .keep = true};
  DESCRIBE(Type, Value)
};

struct DREnemy : GameDataRowBase {
  std::string name;
  int32_t GuideListId = 0;
  std::string desc;
  std::string Icon;
  std::string Model;
  int32_t Hp = 0;
  int32_t Atk = 0;
  int32_t Def = 0;
  float Speed = 0;
  int32_t AI = 0;
  IntList ComboSkill;
  IntList Skill;
  IntList TriggerSkill;
  std::string TriggerSkillValue;
  IntList DeadSkill;
  int32_t EnemyCategory = 0;
  IntList Peculiarity;
  IntList ChangingTime;
  bool BigBoss = false;
  FloatList BirthOffset;
  std::string DebutAction;
  float ShakeTime = 0;
  FloatList RepelledAxis;
  float RepelledTime = 0;
  float Size = 0;
  IntList Drop;
  float Weight = 0;
  int32_t Shield = 0;
  IntList BuffImmune;
  int32_t KnifeType = 0;
  int32_t MoveType = 0;
  int32_t MoveLayer = 0;
  IntFloatMap Resistance;
  int32_t HpGrowUp = 0;
  IntList BuffTypeImmune;
  bool CanBeTaunt = false;
  IntMap Sound;
  int32_t Dodge = 0;
  DESCRIBE(name, GuideListId, desc, Icon, Model, Hp, Atk, Def, Speed, AI, ComboSkill, Skill, TriggerSkill,
           TriggerSkillValue, DeadSkill, EnemyCategory, Peculiarity, ChangingTime, BigBoss, BirthOffset,
           DebutAction, ShakeTime, RepelledAxis, RepelledTime, Size, Drop, Weight, Shield, BuffImmune,
           KnifeType, MoveType, MoveLayer, Resistance, HpGrowUp, BuffTypeImmune, CanBeTaunt, Sound, Dodge)
};

// A change of an attribute, from PowerChange and FixedPowerChange.
struct AttributeChange {
  int32_t Attribute = 0;  // ActorAttribute
  float Value = 0;
  static constexpr PartForm kForm{.by = '_'};
  DESCRIBE(Attribute, Value)
};

struct DRBuff : GameDataRowBase {
  std::string Name;
  std::string Icon;
  bool Inspire = false;
  int32_t BuffType = 0;
  bool Negative = false;
  int32_t OverType = 0;
  float Time = 0;
  float TriggerTime = 0;
  int32_t OverlayTimes = 0;
  int32_t ResistanceType = 0;
  float Size = 0;
  int32_t Damage = 0;
  int32_t SourceAttr = 0;
  float DamageRatio = 0;
  std::string PowerChange;
  std::string FixedPowerChange;
  std::string EffectRes;
  int32_t WeightFactor = 0;
  IntMap ResistBuffOrAtt;
  std::string ResistEffect;
  DESCRIBE(Name, Icon, Inspire, BuffType, Negative, OverType, Time, TriggerTime, OverlayTimes, ResistanceType,
           Size, Damage, SourceAttr, DamageRatio, PowerChange, FixedPowerChange, EffectRes, WeightFactor,
           ResistBuffOrAtt, ResistEffect)
};

struct DRAttribute : GameDataRowBase {
  std::string Name;
  std::string Desc;
  int32_t BgType = 0;
  std::string Icon;
  std::string AttributeBG;
  std::string WeaponIcon;
  DESCRIBE(Name, Desc, BgType, Icon, AttributeBG, WeaponIcon)
};

struct DRColorDamage : GameDataRowBase {
  int32_t type = 0;
  int32_t value = 0;
  std::string require;
  DESCRIBE(type, value, require)
};
