#pragma once
// Rows of the function-unlock, tutorial-guide and handbook tables.
#include "tables/game_data_row_base.h"

struct DRFunctionCfg : GameDataRowBase {
  std::string Name;
  std::string Icon;
  int32_t ConditionsType = 0;  // OpenFuncCondition
  int32_t Level = 0;           // level of a condition on waves
  int32_t ConditionsValue = 0;
  std::string Describe;     // unused
  std::string Language;     // text shown while it is locked
  int32_t OpenType = 0;     // 1 greyed while locked, 2 hidden
  int32_t OpenValue = 0;    // unused
  std::string OpenTips;     // where it is found, if not by a button in view
  std::string OpenUI;       // unused
  bool UnLockTips = false;  // a pop-up announces it
  bool FlyAnim = false;     // its icon flies to its button
  bool State = false;       // false: does not exist
  int32_t Order = 0;        // in the preview
  IntMap Reward;            // of the preview
  float RechargeMoney = 0;  // recharged amount needed
  DESCRIBE(Name, Icon, ConditionsType, Level, ConditionsValue, Describe, Language, OpenType, OpenValue,
           OpenTips, OpenUI, UnLockTips, FlyAnim, State, Order, Reward, RechargeMoney)
};

struct DRGuide : GameDataRowBase {
  std::string Desc;
  int32_t SortID = 0;        // order among waiting steps
  std::string UIObject;      // name of the object it points at
  std::string GuidePrefab;   // template of its view
  int32_t TriggerType = 0;   // GuideTriggerType
  int32_t TriggerParam = 0;  // function or level of the trigger
  int32_t OpenRank = 0;      // player level below which it is left out
  int32_t Prev = 0;          // step that comes before; 0: none
  int32_t Next = 0;          // following step of its lesson; 0: the last
  int32_t RegionHandle = 0;  // 0 everywhere, 1 overseas, 2 domestic
  bool ShowRole = false;
  float RolePosX = 0;
  float RolePosY = 0;
  bool RayAll = false;      // the tap goes to a part of the target
  float AnimationTime = 0;  // seconds in which the mask closes
  bool NoTarget = false;    // may start without its object
  bool AutoPlay = false;    // starts by itself after Prev
  float Delay = 0;          // seconds, for AutoPlay
  std::string OpenUI;       // unused
  IntList UIParams;         // unused
  int32_t UIParamsEX = 0;   // unused
  bool SkipAllBtn = false;
  float FingerDelay = 0;       // seconds before anything shows
  bool AppearFinish = false;   // done as soon as it shows
  float SkipBtnDelayTime = 0;  // seconds
  int32_t Priority = 0;        // the highest of several waiting steps wins
  bool SkipBtnShow = false;
  DESCRIBE(Desc, SortID, UIObject, GuidePrefab, TriggerType, TriggerParam, OpenRank, Prev, Next, RegionHandle,
           ShowRole, RolePosX, RolePosY, RayAll, AnimationTime, NoTarget, AutoPlay, Delay, OpenUI, UIParams,
           UIParamsEX, SkipAllBtn, FingerDelay, AppearFinish, SkipBtnDelayTime, Priority, SkipBtnShow)
};

struct DRGuideList : GameDataRowBase {
  int32_t MainId = 0;   // weapon of a skill entry
  StringList Desc;      // texts
  FloatList Ability;    // bars from 0 to 5
  int32_t Type = 0;     // HandbookType
  int32_t SubType = 0;  // HandbookSubType
  std::string WeaponIcon;
  std::string EnemyIcon;
  IntStringMap Model;        // of monsters: skeletons
  IntList StarRequire;       // amount for each star
  IntList DynamicParameter;  // weapons that a super skill is made of
  IntList EffectTarget;      // weapons or enemies with the bonus; 0: all heroes
  int32_t EffectType = 0;    // PassiveType of a skill entry's bonus
  std::string EffectDesc;
  float EffectAmount = 0;  // bonus for each star
  IntMap Reward;           // for activating the entry
  bool IsShow = false;
  int32_t SortWeight = 0;
  DESCRIBE(MainId, Desc, Ability, Type, SubType, WeaponIcon, EnemyIcon, Model, StarRequire, DynamicParameter,
           EffectTarget, EffectType, EffectDesc, EffectAmount, Reward, IsShow, SortWeight)
};

struct DRGuideListEx : GameDataRowBase {
  std::string Desc;
  int32_t Type = 0;     // 1 single (skin), 2 bond
  int32_t SubType = 0;  // HandbookExType
  int32_t Group = 0;    // one entry of a group is shown, then its Next
  int32_t Next = 0;
  int32_t OrderInGroup = 0;  // unused
  IntList UITarget;          // skins, heroes or items that belong to it
  int32_t Quality = 0;       // that a bond requires
  IntList Require;           // {quality level or number}
  std::string ReqTypeDesc;
  StringList EffList;  // GuideListEff ids joined by '_'
  IntMap Reward;
  bool IsShow = false;
  IntList SkillValueId;
  DESCRIBE(Desc, Type, SubType, Group, Next, OrderInGroup, UITarget, Quality, Require, ReqTypeDesc, EffList,
           Reward, IsShow, SkillValueId)
};

struct DRGuideListEff : GameDataRowBase {
  std::string Effect;     // text
  IntFloatMap Attribute;  // Const::SkillType → value
  DESCRIBE(Effect, Attribute)
};

struct DRGuideListRoleLv : GameDataRowBase {
  int32_t Require = 0;  // sum of all hero levels
  int32_t Next = 0;     // 0: the last
  std::string Desc;     // unused
  IntMap Reward;
  DESCRIBE(Require, Next, Desc, Reward)
};

struct DRGuideReward : GameDataRowBase {
  int32_t Type = 0;     // HandbookType
  int32_t Require = 0;  // stars
  IntMap Reward;
  DESCRIBE(Type, Require, Reward)
};
