#pragma once
// Rows of the weapon table.
#include "tables/game_data_row_base.h"

struct DRWeapon : GameDataRowBase {
  std::string Name;
  StringList Desc;        // text for each level
  int32_t Type = 0;       // WeaponGroupType
  std::string Animation;  // of the hero who carries it
  std::string SpineSlot;
  std::string SlotSkin;
  int32_t AppearConditions = 0;  // WeaponAppearConditions
  bool isAvailable = false;      // may be handed out as a random super weapon
  int32_t ConditionParam = 0;    // last passed level from which a locked one is offered
  int32_t AttackType = 0;        // MoveLayer it hits; 2: all
  int32_t AttackRangeType = 0;   // 1 circle, 2 box
  float AttackRange = 0;
  IntList Target;           // Target rows; the first counts
  IntList WeaponAttribute;  // damage types: WeaponAttributeType
  std::string AttributeBg;
  std::string Icon;
  std::string WeaponRes;        // effect or projectile
  std::string WeaponResOther;   // second effect
  int32_t WeaponType = 0;       // unused
  std::string WeaponObj;        // template of the weapon itself
  std::string EnemyWeaponData;  // data asset; empty: its own values
  IntList Compose;              // weapons it evolves with
  IntList CompositeResults;     // what it becomes with each of them
  int32_t Summon = 0;           // SkillSummon row
  IntList AdditionType;         // PassiveType at each level
  IntList AdditionValue;        // value at each level
  IntMap EquipmentEff;          // level → EquipmentEff row
  bool ShowLinkWeapon = false;  // shows what it can be combined with
  float Knockback = 0;          // distance
  float DeadKnockback = 0;      // distance, when the hit kills
  int32_t HitSound = 0;
  int32_t SkillBeginSound = 0;
  bool BeginSoundTimes = false;  // true: SkillBeginSound is played
  int32_t SkillContinueSound = 0;
  IntList SkillDirection;  // {x, y} it always fires in; none: at its target
  IntList MergeWeapon;     // weapons shown as its formula
  std::string WeaponDesc;
  FloatList ShowAxis;  // {x, y} of the portrait in a super weapon's show
  float ShowSize = 0;  // scale of the portrait there
  float ShowTime = 0;  // seconds
  int32_t Role = 0;    // hero it belongs to; 0: none
  IntStringMap Video;
  float HitShake = 0;          // strength of the camera's shake
  int32_t LockdownAttack = 0;  // above 0: the panel says so
  DESCRIBE(Name, Desc, Type, Animation, SpineSlot, SlotSkin, AppearConditions, isAvailable, ConditionParam,
           AttackType, AttackRangeType, AttackRange, Target, WeaponAttribute, AttributeBg, Icon, WeaponRes,
           WeaponResOther, WeaponType, WeaponObj, EnemyWeaponData, Compose, CompositeResults, Summon,
           AdditionType, AdditionValue, EquipmentEff, ShowLinkWeapon, Knockback, DeadKnockback, HitSound,
           SkillBeginSound, BeginSoundTimes, SkillContinueSound, SkillDirection, MergeWeapon, WeaponDesc,
           ShowAxis, ShowSize, ShowTime, Role, Video, HitShake, LockdownAttack)
};
