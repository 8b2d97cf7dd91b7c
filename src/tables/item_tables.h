// Rows of the item, gem, key-talent and head-icon tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRItem : GameDataRowBase {
  std::string Name;
  std::string ItemSdkName;
  int32_t Type = 0;
  int32_t Part = 0;
  bool AutomaticGet = false;
  std::string Icon;
  int32_t ImgIndex = 0;
  std::string ResImg;
  int32_t Quality = 0;
  int32_t QualityLevel = 0;
  int32_t ShowAnim = 0;
  std::string Desc;
  int32_t DropId = 0;
  int32_t Value = 0;
  int32_t IsShow = 0;
  int32_t Overlay = 0;
  StringList GetWay;
  int32_t UseLv = 0;
  bool IsPassDue = false;
  bool Arrow = false;
  int32_t ItemPointing = 0;
  int32_t RoleId = 0;
  IntList Fragment;
  int32_t RoleSkin = 0;
  int32_t OrderType = 0;
  int32_t ShopID = 0;
  bool isAward = false;
  int32_t GemType = 0;
  int32_t SkillId = 0;
  IntList Role;
  DESCRIBE(Name, ItemSdkName, Type, Part, AutomaticGet, Icon, ImgIndex, ResImg, Quality, QualityLevel,
           ShowAnim, Desc, DropId, Value, IsShow, Overlay, GetWay, UseLv, IsPassDue, Arrow, ItemPointing,
           RoleId, Fragment, RoleSkin, OrderType, ShopID, isAward, GemType, SkillId, Role)
};

struct DRGetWayConfig : GameDataRowBase {
  std::string Name;
  std::string Icon;
  int32_t functionID = 0;
  int32_t ParentSys = 0;
  std::string prefabPath;
  DESCRIBE(Name, Icon, functionID, ParentSys, prefabPath)
};

struct DRGemType : GameDataRowBase {
  IntMap SynthesisNum;
  IntMap ResetNum;
  IntMap Result;
  DESCRIBE(SynthesisNum, ResetNum, Result)
};

struct DRKeyEvolved : GameDataRowBase {
  std::string Name;
  std::string Icon;
  std::string Desc;
  std::string Effect;
  IntFloatMap Attribute;
  int32_t UnlockLv = 0;
  IntList SkillValue;
  DESCRIBE(Name, Icon, Desc, Effect, Attribute, UnlockLv, SkillValue)
};

struct DRHeadIcon : GameDataRowBase {
  std::string Name;
  int32_t Type = 0;
  std::string Icon;
  int32_t UnlockCondition = 0;
  int32_t Parameter = 0;
  int32_t ShowState = 0;
  DESCRIBE(Name, Type, Icon, UnlockCondition, Parameter, ShowState)
};
