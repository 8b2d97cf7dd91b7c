// Rows of the accessory, chip, wall-lord and talent tables.
#pragma once

#include "tables/game_data_row_base.h"
#include "tables/parts.h"

struct DRAccessory : GameDataRowBase {
  std::string Name;
  std::string Icon;
  int32_t Group = 0;
  int32_t Type = 0;
  int32_t Add = 0;
  int32_t Quality = 0;
  int32_t QualityLevel = 0;
  int32_t IntensifyLv = 0;
  IntList WeaponID;
  int32_t CompositeResults = 0;
  IntList QualitySkill;
  IntList EquipmentEff;
  DESCRIBE(Name, Icon, Group, Type, Add, Quality, QualityLevel, IntensifyLv, WeaponID, CompositeResults,
           QualitySkill, EquipmentEff)
};

struct DRAccessoryComposite : GameDataRowBase {
  int32_t QualityLevel = 0;
  IntList SameAccessory;
  IntList AnyAccessory;
  int32_t ComposQulity = 0;
  DESCRIBE(QualityLevel, SameAccessory, AnyAccessory, ComposQulity)
};

struct DRChip : GameDataRowBase {
  std::string Name;
  std::string Icon;
  std::string Desc;
  int32_t Part = 0;
  int32_t Rank = 0;
  std::string SkillName;
  std::string SkillDesc;
  std::string SkillIcon;
  int32_t Quality = 0;
  int32_t QualityLv = 0;
  int32_t IntensifyLv = 0;
  int32_t Group = 0;
  IntMap Attr;
  int32_t CompositeResults = 0;
  IntList QualitySkill;
  IntList EquipmentEff;
  float Cd = 0;
  std::string HeroEffect;
  int32_t Type = 0;
  FloatList ShiftEffect;
  IntList ShiftLife;
  IntList ShiftStart;
  IntList ShiftMid;
  IntList ShiftEnd;
  FloatList ShiftInterval;
  FloatList SpeedEffect;
  IntList SpeedBuff;
  IntList SpeedLife;
  IntList SpeedStart;
  IntList SpeedEnd;
  FloatList SpeedInterval;
  DESCRIBE(Name, Icon, Desc, Part, Rank, SkillName, SkillDesc, SkillIcon, Quality, QualityLv, IntensifyLv,
           Group, Attr, CompositeResults, QualitySkill, EquipmentEff, Cd, HeroEffect, Type, ShiftEffect,
           ShiftLife, ShiftStart, ShiftMid, ShiftEnd, ShiftInterval, SpeedEffect, SpeedBuff, SpeedLife,
           SpeedStart, SpeedEnd, SpeedInterval)
};

struct DRChipComposite : GameDataRowBase {
  int32_t QualityLevel = 0;
  IntList SameChip;
  IntList AnyChip;
  int32_t ComposQulity = 0;
  DESCRIBE(QualityLevel, SameChip, AnyChip, ComposQulity)
};

struct DRCityLord : GameDataRowBase {
  IntMap CityLordSkill;
  int32_t Skill = 0;
  std::string Name;
  std::string Head;
  std::string Icon;
  std::string Desc;
  int32_t ShowState = 0;
  std::string Portrait;
  std::string StaticPortrait;
  StringList GetWay;
  bool IsDefault = false;
  IntList CostItem;
  IntList CostNum;
  bool IsUnlock = false;
  std::string Line;
  std::string Story;
  DESCRIBE(CityLordSkill, Skill, Name, Head, Icon, Desc, ShowState, Portrait, StaticPortrait, GetWay,
           IsDefault, CostItem, CostNum, IsUnlock, Line, Story)
};

struct DRCityLordLv : GameDataRowBase {
  IntList CityLordSkill;
  IntMap CostItem;
  std::string Desc;
  DESCRIBE(CityLordSkill, CostItem, Desc)
};

// A gain of a talent, from Strength.
struct TalentGain {
  int32_t Id = 0;  // of DRKeyEvolved
  int32_t Amount = 0;
  static constexpr PartForm kForm{.by = '_'};
  DESCRIBE(Id, Amount)
};

struct DREvolved : GameDataRowBase {
  int32_t Level = 0;
  StringList Strength;
  int32_t Gold = 0;
  IntMap EVOPoint;
  int32_t KeyId = 0;
  int32_t KeyEVO = 0;
  IntList KeyEVOPoint;
  int32_t KeyEVOCondition = 0;
  DESCRIBE(Level, Strength, Gold, EVOPoint, KeyId, KeyEVO, KeyEVOPoint, KeyEVOCondition)
};
