// Rows of the weapon table.
#pragma once

#include "tables/game_data_row_base.h"

// Holds one weapon as plain data, with no methods of its own. Numbers and flags start at zero or
// false, strings and lists start empty. DESCRIBE repeats the field names in declaration order, so
// adding or renaming a field means editing both places. Some of the lists only make sense
// together, matched by position.
struct DRWeapon : GameDataRowBase {
  std::string Name;
  StringList Desc;
  int32_t Type = 0;
  std::string Animation;
  std::string SpineSlot;
  std::string SlotSkin;
  int32_t AppearConditions = 0;
  bool isAvailable = false;
  int32_t ConditionParam = 0;
  int32_t AttackType = 0;
  int32_t AttackRangeType = 0;
  float AttackRange = 0;
  IntList Target;
  IntList WeaponAttribute;
  std::string AttributeBg;
  std::string Icon;
  std::string WeaponRes;
  std::string WeaponResOther;
  int32_t WeaponType = 0;
  std::string WeaponObj;
  std::string EnemyWeaponData;
  // Paired by position with CompositeResults: entry i here is the partner weapon, entry i there
  // what the two become. Reordering one list alone changes the recipes.
  IntList Compose;
  IntList CompositeResults;
  int32_t Summon = 0;
  // Paired with AdditionValue, one entry per level in both.
  IntList AdditionType;
  IntList AdditionValue;
  IntMap EquipmentEff;
  bool ShowLinkWeapon = false;
  float Knockback = 0;
  float DeadKnockback = 0;
  int32_t HitSound = 0;
  int32_t SkillBeginSound = 0;
  bool BeginSoundTimes = false;
  int32_t SkillContinueSound = 0;
  IntList SkillDirection;
  IntList MergeWeapon;
  std::string WeaponDesc;
  FloatList ShowAxis;
  float ShowSize = 0;
  float ShowTime = 0;
  int32_t Role = 0;
  IntStringMap Video;
  float HitShake = 0;
  int32_t LockdownAttack = 0;
  DESCRIBE(Name, Desc, Type, Animation, SpineSlot, SlotSkin, AppearConditions, isAvailable, ConditionParam,
           AttackType, AttackRangeType, AttackRange, Target, WeaponAttribute, AttributeBg, Icon, WeaponRes,
           WeaponResOther, WeaponType, WeaponObj, EnemyWeaponData, Compose, CompositeResults, Summon,
           AdditionType, AdditionValue, EquipmentEff, ShowLinkWeapon, Knockback, DeadKnockback, HitSound,
           SkillBeginSound, BeginSoundTimes, SkillContinueSound, SkillDirection, MergeWeapon, WeaponDesc,
           ShowAxis, ShowSize, ShowTime, Role, Video, HitShake, LockdownAttack)
};
