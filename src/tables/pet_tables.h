#pragma once
// Rows of the pet tables.
#include "tables/game_data_row_base.h"

struct DRPet : GameDataRowBase {
  std::string Name;
  int32_t Group = 0;  // its family, for bonds
  int32_t Type = 0;   // from 1
  IntList GuiseId;
  int32_t AttrId = 0;  // unused
  IntList WeaponID;
  IntMap ActivateExpend;  // 1 → Shop row
  IntMap ActivateItem;    // unused
  bool Special = false;
  int32_t Quality = 0;
  int32_t QualityLv = 0;    // TableDefine::QualityLevel; the PetComposite row of its merges
  int32_t IntensifyLv = 0;  // unused
  int32_t Rank = 0;         // for analytics
  std::string Icon;
  std::string Model;        // animated
  int32_t ActiveSkill = 0;  // weapon it carries in battle
  int32_t PetEffect = 0;    // its own effect; 0: none
  IntMap QualityEffect;     // quality from which it acts → PetEffect row
  float BaseHp = 0;
  float BaseAtk = 0;
  float GrowHp = 0;        // for each further level
  float GrowAtk = 0;       // for each further level
  float AtkRatio = 0;      // percent of the hero's attack added
  float InheritRatio = 0;  // percent of the hero's hit points added
  int32_t LvLimit = 0;
  float AtkRange = 0;            // unused
  float SaveRange = 0;           // distance from which it rescues the hero
  float SaveTime = 0;            // seconds
  int32_t CompositeResults = 0;  // what a merge makes of it
  int32_t FastMergeResult = 0;   // the same for a quick merge
  int32_t DemotePetId = 0;       // unused
  int32_t KnifeType = 0;         // unused
  DESCRIBE(Name, Group, Type, GuiseId, AttrId, WeaponID, ActivateExpend, ActivateItem, Special, Quality,
           QualityLv, IntensifyLv, Rank, Icon, Model, ActiveSkill, PetEffect, QualityEffect, BaseHp, BaseAtk,
           GrowHp, GrowAtk, AtkRatio, InheritRatio, LvLimit, AtkRange, SaveRange, SaveTime, CompositeResults,
           FastMergeResult, DemotePetId, KnifeType)
};

struct DRPetEffect : GameDataRowBase {
  std::string Name;
  std::string Icon;     // unused
  int32_t Quality = 0;  // unused
  std::string Desc;
  // 1 always, 2 every ConditionVal hero levels, 3 and 4 while its hit points are at least, at most Param1
  // percent
  int32_t ConditionType = 0;
  float ConditionVal = 0;
  // 1 passive, 2 hero's attribute, 3 pet's attribute, 4 own property, 5 weapon effects, 7 weapon level
  int32_t Type = 0;
  float Param1 = 0;
  float Param2 = 0;
  float Param3 = 0;
  float Param4 = 0;
  float Param5 = 0;
  int32_t WeaponID = 0;  // for type 7
  IntList BuffList;
  std::string EffectRes;  // explosion at its death
  bool IsAllEff = false;  // acts from every pet owned, not only from the fielded one
  DESCRIBE(Name, Icon, Quality, Desc, ConditionType, ConditionVal, Type, Param1, Param2, Param3, Param4,
           Param5, WeaponID, BuffList, EffectRes, IsAllEff)
};

struct DRPetComposite : GameDataRowBase {
  int32_t QualityLevel = 0;    // unused
  IntList SamePet;             // {-, further copies needed}; empty: impossible
  IntList AnyPet;              // {quality level of others of its kind, how many}
  int32_t DemotePet = 0;       // unused
  IntMap CompositeMaterial;    // pet type → item that replaces a pet
  int32_t ReturnQuantity = 0;  // unused
  int32_t ComposQulity = 0;    // unused
  DESCRIBE(QualityLevel, SamePet, AnyPet, DemotePet, CompositeMaterial, ReturnQuantity, ComposQulity)
};

struct DRPetUpgrade : GameDataRowBase {
  int32_t PetLevel = 0;  // unused
  int32_t Gold = 0;
  int32_t Food = 0;
  DESCRIBE(PetLevel, Gold, Food)
};

struct DRPetGuise : GameDataRowBase {
  std::string Name;     // unused
  std::string Icon;     // unused
  int32_t Quality = 0;  // unused
  std::string ModelId;
  IntMap Attr;          // unused
  IntMap ActivateItem;  // unused
  int32_t PetId = 0;    // unused
  DESCRIBE(Name, Icon, Quality, ModelId, Attr, ActivateItem, PetId)
};

// Nothing reads this table yet.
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
