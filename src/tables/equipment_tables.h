// Rows of the equipment tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DREquipment : GameDataRowBase {
  int32_t Part = 0;
  int32_t Quality = 0;
  int32_t QualityLevel = 0;
  std::string Name;
  std::string Icon;
  int32_t Version = 0;
  int32_t EquipLevel = 0;
  int32_t AddValue = 0;
  IntMap DamageGet;
  IntMap DamageReturn;
  IntMap UpQualityLevelItem;
  int32_t UpQualityLevel = 0;
  int32_t Drawing = 0;
  std::string EquipmentSdkName;
  std::string Desc;
  std::string Animation;
  std::string SpineSlot;
  std::string SlotSkin;
  int32_t Group = 0;
  int32_t IntensifyLv = 0;
  int32_t WeaponID = 0;
  int32_t UnlockLv = 0;
  int32_t Energy = 0;
  int32_t IncreaseEnergy = 0;
  float LastTime = 0;
  int32_t StepValue = 0;
  int32_t MaxLevel = 0;
  int32_t CompositeResults = 0;
  int32_t FastMergeResults = 0;
  IntList QualitySkill;
  IntList EquipmentEff;
  int32_t DemoteEquipId = 0;
  bool Special = false;
  int32_t TrialWeapon = 0;
  int32_t WeaponLimitGiftId = 0;
  std::string Video;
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
  int32_t Group = 0;
  int32_t Condition = 0;
  int32_t Type = 0;
  float Param1 = 0;
  float Param2 = 0;
  float Param3 = 0;
  float Param4 = 0;
  float Param5 = 0;
  float Max = 0;
  IntList BuffList;
  std::string EffectRes;
  IntList WeaponList;
  std::string PassiveDesc;
  int32_t AccessoryType = 0;
  bool IsAllEffective = false;
  bool StartTips = false;
  bool TriggerTips = false;
  std::string TipsDesc;
  std::string NewDesc;
  DESCRIBE(Name, Desc, Icon, Group, Condition, Type, Param1, Param2, Param3, Param4, Param5, Max, BuffList,
           EffectRes, WeaponList, PassiveDesc, AccessoryType, IsAllEffective, StartTips, TriggerTips,
           TipsDesc, NewDesc)
};

struct DREquipUpgradeCfg : GameDataRowBase {
  int32_t EquipmentLevel = 0;
  int32_t UpGold = 0;
  int32_t DemoteGold = 0;
  int32_t UpDrawing = 0;
  int32_t DemoteDrawing = 0;
  int32_t UpValue = 0;
  DESCRIBE(EquipmentLevel, UpGold, DemoteGold, UpDrawing, DemoteDrawing, UpValue)
};

struct DREquipPart : GameDataRowBase {
  int32_t Part = 0;
  int32_t Drawing = 0;
  int32_t MaxLevel = 0;
  int32_t GemNUm = 0;
  int32_t EquipmentId = 0;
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
  IntList SameEquip;
  IntList AnyEquip;
  int32_t DemoteEquip = 0;
  IntMap CompositeMaterial;
  int32_t ReturnQuantity = 0;
  int32_t ComposQulity = 0;
  DESCRIBE(QualityLevel, SameEquip, AnyEquip, DemoteEquip, CompositeMaterial, ReturnQuantity, ComposQulity)
};
