// Rows of the function-unlock, tutorial-guide and handbook tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRFunctionCfg : GameDataRowBase {
  std::string Name;
  std::string Icon;
  int32_t ConditionsType = 0;
  int32_t Level = 0;
  int32_t ConditionsValue = 0;
  std::string Describe;
  std::string Language;
  int32_t OpenType = 0;
  int32_t OpenValue = 0;
  std::string OpenTips;
  std::string OpenUI;
  bool UnLockTips = false;
  bool FlyAnim = false;
  bool State = false;
  int32_t Order = 0;
  IntMap Reward;
  float RechargeMoney = 0;
  DESCRIBE(Name, Icon, ConditionsType, Level, ConditionsValue, Describe, Language, OpenType, OpenValue,
           OpenTips, OpenUI, UnLockTips, FlyAnim, State, Order, Reward, RechargeMoney)
};

struct DRGuide : GameDataRowBase {
  std::string Desc;
  int32_t SortID = 0;
  std::string UIObject;
  std::string GuidePrefab;
  int32_t TriggerType = 0;
  int32_t TriggerParam = 0;
  int32_t OpenRank = 0;
  int32_t Prev = 0;
  int32_t Next = 0;
  int32_t RegionHandle = 0;
  bool ShowRole = false;
  float RolePosX = 0;
  float RolePosY = 0;
  bool RayAll = false;
  float AnimationTime = 0;
  bool NoTarget = false;
  bool AutoPlay = false;
  float Delay = 0;
  std::string OpenUI;
  IntList UIParams;
  int32_t UIParamsEX = 0;
  bool SkipAllBtn = false;
  float FingerDelay = 0;
  bool AppearFinish = false;
  float SkipBtnDelayTime = 0;
  int32_t Priority = 0;
  bool SkipBtnShow = false;
  DESCRIBE(Desc, SortID, UIObject, GuidePrefab, TriggerType, TriggerParam, OpenRank, Prev, Next, RegionHandle,
           ShowRole, RolePosX, RolePosY, RayAll, AnimationTime, NoTarget, AutoPlay, Delay, OpenUI, UIParams,
           UIParamsEX, SkipAllBtn, FingerDelay, AppearFinish, SkipBtnDelayTime, Priority, SkipBtnShow)
};

struct DRGuideList : GameDataRowBase {
  int32_t MainId = 0;
  StringList Desc;
  FloatList Ability;
  int32_t Type = 0;
  int32_t SubType = 0;
  std::string WeaponIcon;
  std::string EnemyIcon;
  IntStringMap Model;
  IntList StarRequire;
  IntList DynamicParameter;
  IntList EffectTarget;
  int32_t EffectType = 0;
  std::string EffectDesc;
  float EffectAmount = 0;
  IntMap Reward;
  bool IsShow = false;
  int32_t SortWeight = 0;
  DESCRIBE(MainId, Desc, Ability, Type, SubType, WeaponIcon, EnemyIcon, Model, StarRequire, DynamicParameter,
           EffectTarget, EffectType, EffectDesc, EffectAmount, Reward, IsShow, SortWeight)
};

struct DRGuideListEx : GameDataRowBase {
  std::string Desc;
  int32_t Type = 0;
  int32_t SubType = 0;
  int32_t Group = 0;
  int32_t Next = 0;
  int32_t OrderInGroup = 0;
  IntList UITarget;
  int32_t Quality = 0;
  IntList Require;
  std::string ReqTypeDesc;
  StringList EffList;
  IntMap Reward;
  bool IsShow = false;
  IntList SkillValueId;
  DESCRIBE(Desc, Type, SubType, Group, Next, OrderInGroup, UITarget, Quality, Require, ReqTypeDesc, EffList,
           Reward, IsShow, SkillValueId)
};

struct DRGuideListEff : GameDataRowBase {
  std::string Effect;
  IntFloatMap Attribute;
  DESCRIBE(Effect, Attribute)
};

struct DRGuideListRoleLv : GameDataRowBase {
  int32_t Require = 0;
  int32_t Next = 0;
  std::string Desc;
  IntMap Reward;
  DESCRIBE(Require, Next, Desc, Reward)
};

struct DRGuideReward : GameDataRowBase {
  int32_t Type = 0;
  int32_t Require = 0;
  IntMap Reward;
  DESCRIBE(Type, Require, Reward)
};
