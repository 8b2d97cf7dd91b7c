// Rows of the pet tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRPet : GameDataRowBase {
  std::string Name;
  int32_t Group = 0;
  int32_t Type = 0;
  IntList GuiseId;
  int32_t AttrId = 0;
  IntList WeaponID;
  IntMap ActivateExpend;
  IntMap ActivateItem;
  bool Special = false;
  int32_t Quality = 0;
  int32_t QualityLv = 0;
  int32_t IntensifyLv = 0;
  int32_t Rank = 0;
  std::string Icon;
  std::string Model;
  int32_t ActiveSkill = 0;
  int32_t PetEffect = 0;
  IntMap QualityEffect;
  float BaseHp = 0;
  float BaseAtk = 0;
  float GrowHp = 0;
  float GrowAtk = 0;
  float AtkRatio = 0;
  float InheritRatio = 0;
  int32_t LvLimit = 0;
  float AtkRange = 0;
  float SaveRange = 0;
  float SaveTime = 0;
  int32_t CompositeResults = 0;
  int32_t FastMergeResult = 0;
  int32_t DemotePetId = 0;
  int32_t KnifeType = 0;
  DESCRIBE(Name, Group, Type, GuiseId, AttrId, WeaponID, ActivateExpend, ActivateItem, Special, Quality,
           QualityLv, IntensifyLv, Rank, Icon, Model, ActiveSkill, PetEffect, QualityEffect, BaseHp, BaseAtk,
           GrowHp, GrowAtk, AtkRatio, InheritRatio, LvLimit, AtkRange, SaveRange, SaveTime, CompositeResults,
           FastMergeResult, DemotePetId, KnifeType)
};

struct DRPetEffect : GameDataRowBase {
  std::string Name;
  std::string Icon;
  int32_t Quality = 0;
  std::string Desc;
  int32_t ConditionType = 0;
  float ConditionVal = 0;
  int32_t Type = 0;
  float Param1 = 0;
  float Param2 = 0;
  float Param3 = 0;
  float Param4 = 0;
  float Param5 = 0;
  int32_t WeaponID = 0;
  IntList BuffList;
  std::string EffectRes;
  bool IsAllEff = false;
  DESCRIBE(Name, Icon, Quality, Desc, ConditionType, ConditionVal, Type, Param1, Param2, Param3, Param4,
           Param5, WeaponID, BuffList, EffectRes, IsAllEff)
};

struct DRPetComposite : GameDataRowBase {
  int32_t QualityLevel = 0;
  IntList SamePet;
  IntList AnyPet;
  int32_t DemotePet = 0;
  IntMap CompositeMaterial;
  int32_t ReturnQuantity = 0;
  int32_t ComposQulity = 0;
  DESCRIBE(QualityLevel, SamePet, AnyPet, DemotePet, CompositeMaterial, ReturnQuantity, ComposQulity)
};

struct DRPetUpgrade : GameDataRowBase {
  int32_t PetLevel = 0;
  int32_t Gold = 0;
  int32_t Food = 0;
  DESCRIBE(PetLevel, Gold, Food)
};

struct DRPetGuise : GameDataRowBase {
  std::string Name;
  std::string Icon;
  int32_t Quality = 0;
  std::string ModelId;
  IntMap Attr;
  IntMap ActivateItem;
  int32_t PetId = 0;
  DESCRIBE(Name, Icon, Quality, ModelId, Attr, ActivateItem, PetId)
};

struct DRPetStarAttr : GameDataRowBase {
  int32_t StarLv = 0;
  int32_t MaxLv = 0;
  int32_t Group = 0;
  IntMap BaseAttr;
  IntMap GrowAttr;
  int32_t EffectId = 0;
  IntMap FragmentNum;
  int32_t BelongPet = 0;
  DESCRIBE(StarLv, MaxLv, Group, BaseAttr, GrowAttr, EffectId, FragmentNum, BelongPet)
};
