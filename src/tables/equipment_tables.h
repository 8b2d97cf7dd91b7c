#pragma once
// Rows of the equipment tables.
#include "tables/game_data_row_base.h"

struct DREquipment : GameDataRowBase {
  int32_t Part = 0;  // EquipPart
  int32_t Quality = 0;
  // TableDefine::QualityLevel; the rows of one piece have ids that differ as their levels do
  int32_t QualityLevel = 0;
  std::string Name;
  std::string Icon;
  int32_t Version = 0;         // unused
  int32_t EquipLevel = 0;      // tier
  int32_t AddValue = 0;        // attack at level 1
  IntMap DamageGet;            // items from breaking it down
  IntMap DamageReturn;         // items back for each quality step it was raised
  IntMap UpQualityLevelItem;   // price of the next quality step
  int32_t UpQualityLevel = 0;  // the piece it becomes then; 0: it is at the top
  int32_t Drawing = 0;         // unused
  std::string EquipmentSdkName;
  std::string Desc;
  std::string Animation;       // unused
  std::string SpineSlot;       // the places of a hero's figure that show it
  std::string SlotSkin;        // and its picture there
  int32_t Group = 0;           // family of pieces
  int32_t IntensifyLv = 0;     // shown as +N in synthesis texts
  int32_t WeaponID = 0;        // its active skill
  int32_t UnlockLv = 0;        // unused
  int32_t Energy = 0;          // that the active skill needs
  int32_t IncreaseEnergy = 0;  // gained in a second
  float LastTime = 0;          // seconds the active skill lasts
  int32_t StepValue = 0;       // attack for each further level
  int32_t MaxLevel = 0;
  int32_t CompositeResults = 0;  // the piece that synthesis makes of it
  int32_t FastMergeResults = 0;  // the same for fast synthesis; 0: none
  IntList QualitySkill;          // the quality from which each of EquipmentEff acts
  IntList EquipmentEff;
  int32_t DemoteEquipId = 0;      // what a downgrade makes of it; 0: the piece that merges into it
  bool Special = false;           // has a badge of its own
  int32_t TrialWeapon = 0;        // unused
  int32_t WeaponLimitGiftId = 0;  // unused
  std::string Video;              // unused
  DESCRIBE(Part, Quality, QualityLevel, Name, Icon, Version, EquipLevel, AddValue, DamageGet, DamageReturn,
           UpQualityLevelItem, UpQualityLevel, Drawing, EquipmentSdkName, Desc, Animation, SpineSlot,
           SlotSkin, Group, IntensifyLv, WeaponID, UnlockLv, Energy, IncreaseEnergy, LastTime, StepValue,
           MaxLevel, CompositeResults, FastMergeResults, QualitySkill, EquipmentEff, DemoteEquipId, Special,
           TrialWeapon, WeaponLimitGiftId, Video)
};

struct DREquipmentEff : GameDataRowBase {
  std::string Name;
  std::string Desc;
  std::string Icon;
  int32_t Group = 0;      // within a group a higher id replaces a lower one
  int32_t Condition = 0;  // EquipmentEffCondition
  int32_t Type = 0;       // EquipmentEffType
  float Param1 = 0;
  float Param2 = 0;
  float Param3 = 0;
  float Param4 = 0;
  float Param5 = 0;
  float Max = 0;  // of what the effect gathers
  IntList BuffList;
  std::string EffectRes;
  IntList WeaponList;  // weapons it acts on
  std::string PassiveDesc;
  int32_t AccessoryType = 0;    // 0 attack, 1 hit points
  bool IsAllEffective = false;  // of a pet: for all, not only for itself
  bool StartTips = false;       // shows a tip when a battle starts
  bool TriggerTips = false;     // shows a tip when it acts
  std::string TipsDesc;
  std::string NewDesc;  // text with places for its values
  DESCRIBE(Name, Desc, Icon, Group, Condition, Type, Param1, Param2, Param3, Param4, Param5, Max, BuffList,
           EffectRes, WeaponList, PassiveDesc, AccessoryType, IsAllEffective, StartTips, TriggerTips,
           TipsDesc, NewDesc)
};

struct DREquipUpgradeCfg : GameDataRowBase {
  int32_t EquipmentLevel = 0;  // the intensify level that the row stands for
  int32_t UpGold = 0;          // price of the next level
  int32_t DemoteGold = 0;      // unused
  int32_t UpDrawing = 0;       // drawings for the next level; 0: the top
  int32_t DemoteDrawing = 0;   // unused
  int32_t UpValue = 0;         // gained by the slot at this level
  DESCRIBE(EquipmentLevel, UpGold, DemoteGold, UpDrawing, DemoteDrawing, UpValue)
};

struct DREquipPart : GameDataRowBase {
  int32_t Part = 0;         // unused
  int32_t Drawing = 0;      // item that intensifies this part
  int32_t MaxLevel = 0;     // unused
  int32_t GemNUm = 0;       // unused
  int32_t EquipmentId = 0;  // what a new player wears there
  DESCRIBE(Part, Drawing, MaxLevel, GemNUm, EquipmentId)
};

struct DREquipQualitySets : GameDataRowBase {
  int32_t EquipLevel = 0;
  int32_t Quality = 0;
  IntList SkillValueId;
  std::string Name;
  DESCRIBE(EquipLevel, Quality, SkillValueId, Name)
};

struct DREquipComposite : GameDataRowBase {
  int32_t QualityLevel = 0;
  IntList SameEquip;         // {item that replaces a copy, copies needed}
  IntList AnyEquip;          // {quality level of other pieces, pieces needed}; counts when SameEquip is empty
  int32_t DemoteEquip = 0;   // unused
  IntMap CompositeMaterial;  // part → item that replaces a piece
  int32_t ReturnQuantity = 0;  // material items back when this merge is undone
  int32_t ComposQulity = 0;    // quality named in the requirement
  DESCRIBE(QualityLevel, SameEquip, AnyEquip, DemoteEquip, CompositeMaterial, ReturnQuantity, ComposQulity)
};
