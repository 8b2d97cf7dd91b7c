#pragma once
// Rows of the accessory, chip, wall-lord and talent tables.
#include "tables/game_data_row_base.h"
#include "tables/parts.h"

struct DRAccessory : GameDataRowBase {
  std::string Name;
  std::string Icon;
  int32_t Group = 0;  // two of one group are never worn together
  int32_t Type = 0;   // 0 attack, 1 hit points
  int32_t Add = 0;    // attack or hit points, by Type
  int32_t Quality = 0;
  int32_t QualityLevel = 0;
  int32_t IntensifyLv = 0;  // unused
  IntList WeaponID;
  int32_t CompositeResults = 0;  // what synthesis makes of it; 0: nothing
  IntList QualitySkill;          // the quality from which each of EquipmentEff acts
  IntList EquipmentEff;
  DESCRIBE(Name, Icon, Group, Type, Add, Quality, QualityLevel, IntensifyLv, WeaponID, CompositeResults,
           QualitySkill, EquipmentEff)
};

struct DRAccessoryComposite : GameDataRowBase {
  int32_t QualityLevel = 0;  // unused
  IntList SameAccessory;     // {-, further copies needed}
  // {quality level of others of the group, how many}; counts when SameAccessory is empty
  IntList AnyAccessory;
  int32_t ComposQulity = 0;  // unused
  DESCRIBE(QualityLevel, SameAccessory, AnyAccessory, ComposQulity)
};

struct DRChip : GameDataRowBase {
  std::string Name;
  std::string Icon;
  std::string Desc;
  int32_t Part = 0;  // unused
  int32_t Rank = 0;  // for analytics
  std::string SkillName;
  std::string SkillDesc;
  std::string SkillIcon;  // unused
  int32_t Quality = 0;
  int32_t QualityLv = 0;
  int32_t IntensifyLv = 0;  // unused
  int32_t Group = 0;        // two of one group are never worn together
  IntMap Attr;              // ActorAttribute → value
  int32_t CompositeResults = 0;
  IntList QualitySkill;  // the quality from which each of EquipmentEff acts
  IntList EquipmentEff;
  float Cd = 0;             // seconds
  std::string HeroEffect;   // shown on the hero while its skill acts
  int32_t Type = 0;         // of its skill: 0 displacement (Shift...), 1 speed (Speed...)
  FloatList ShiftEffect;    // {distance, seconds}
  IntList ShiftLife;        // weapons that fire all the time
  IntList ShiftStart;       // weapons that fire at the start
  IntList ShiftMid;         // weapons that fire halfway
  IntList ShiftEnd;         // weapons that fire at the end
  FloatList ShiftInterval;  // {weapon, seconds between its shots}
  FloatList SpeedEffect;    // {seconds, speed}
  IntList SpeedBuff;
  IntList SpeedLife;
  IntList SpeedStart;
  IntList SpeedEnd;
  FloatList SpeedInterval;  // {weapon, seconds between its shots}
  DESCRIBE(Name, Icon, Desc, Part, Rank, SkillName, SkillDesc, SkillIcon, Quality, QualityLv, IntensifyLv,
           Group, Attr, CompositeResults, QualitySkill, EquipmentEff, Cd, HeroEffect, Type, ShiftEffect,
           ShiftLife, ShiftStart, ShiftMid, ShiftEnd, ShiftInterval, SpeedEffect, SpeedBuff, SpeedLife,
           SpeedStart, SpeedEnd, SpeedInterval)
};

struct DRChipComposite : GameDataRowBase {
  int32_t QualityLevel = 0;  // unused
  IntList SameChip;          // {-, further copies needed}
  IntList AnyChip;           // unused
  int32_t ComposQulity = 0;  // unused
  DESCRIBE(QualityLevel, SameChip, AnyChip, ComposQulity)
};

struct DRCityLord : GameDataRowBase {
  IntMap CityLordSkill;  // class level → row of CityLordLv
  int32_t Skill = 0;     // SkillValue of its skill in battle
  std::string Name;
  std::string Head;  // unused
  std::string Icon;
  std::string Desc;            // unused
  int32_t ShowState = 0;       // unused
  std::string Portrait;        // animated
  std::string StaticPortrait;  // unused
  StringList GetWay;           // unused
  bool IsDefault = false;      // stands at the wall when the player chose none
  IntList CostItem;            // {item that belongs to the lord, ...}
  IntList CostNum;             // unused
  bool IsUnlock = false;       // unused
  std::string Line;            // what it says beside the wheel of a battle
  std::string Story;
  DESCRIBE(CityLordSkill, Skill, Name, Head, Icon, Desc, ShowState, Portrait, StaticPortrait, GetWay,
           IsDefault, CostItem, CostNum, IsUnlock, Line, Story)
};

struct DRCityLordLv : GameDataRowBase {
  IntList CityLordSkill;  // SkillValue ids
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
  int32_t Level = 0;    // of the player
  StringList Strength;  // see TalentGain
  int32_t Gold = 0;
  IntMap EVOPoint;
  int32_t KeyId = 0;            // above 0: there is a special talent too
  int32_t KeyEVO = 0;           // the special talent
  IntList KeyEVOPoint;          // {item, count} it costs
  int32_t KeyEVOCondition = 0;  // row whose special talent comes before
  DESCRIBE(Level, Strength, Gold, EVOPoint, KeyId, KeyEVO, KeyEVOPoint, KeyEVOCondition)
};
