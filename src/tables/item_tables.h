#pragma once
// Rows of the item, gem, key-talent and head-icon tables.
#include "tables/game_data_row_base.h"

struct DRItem : GameDataRowBase {
  std::string Name;
  std::string ItemSdkName;    // for analytics
  int32_t Type = 0;           // TableDefine::ItemType
  int32_t Part = 0;           // EquipPart of drawings and gems
  bool AutomaticGet = false;  // flies to the hero by itself
  std::string Icon;
  int32_t ImgIndex = 0;      // which look the pickup has
  std::string ResImg;        // picture on the battlefield; empty: that of the template
  int32_t Quality = 0;       // TableDefine::Quality
  int32_t QualityLevel = 0;  // TableDefine::QualityLevel
  int32_t ShowAnim = 0;      // unused
  std::string Desc;
  int32_t DropId = 0;        // what a box holds
  int32_t Value = 0;         // amount credited for one pickup
  int32_t IsShow = 0;        // 1 in the material bag, 2 in the gem handbook
  int32_t Overlay = 0;       // unused
  StringList GetWay;         // GetWayConfig rows
  int32_t UseLv = 0;         // unused
  bool IsPassDue = false;    // unused
  bool Arrow = false;        // an arrow at the edge of the screen points at it
  int32_t ItemPointing = 0;  // item that a pickup counts as; 0: itself
  int32_t RoleId = 0;        // hero it belongs to
  IntList Fragment;          // unused
  int32_t RoleSkin = 0;      // shown by a portrait item
  int32_t OrderType = 0;     // unused
  int32_t ShopID = 0;        // unused
  bool isAward = false;      // unused
  int32_t GemType = 0;       // of gems
  int32_t SkillId = 0;       // of gems: SkillValue row
  IntList Role;              // of gems: heroes they suit
  DESCRIBE(Name, ItemSdkName, Type, Part, AutomaticGet, Icon, ImgIndex, ResImg, Quality, QualityLevel,
           ShowAnim, Desc, DropId, Value, IsShow, Overlay, GetWay, UseLv, IsPassDue, Arrow, ItemPointing,
           RoleId, Fragment, RoleSkin, OrderType, ShopID, isAward, GemType, SkillId, Role)
};

struct DRGetWayConfig : GameDataRowBase {
  std::string Name;
  std::string Icon;
  int32_t functionID = 0;  // that must be open
  int32_t ParentSys = 0;   // tab of the main screen
  std::string prefabPath;  // screen opened there; empty: none
  DESCRIBE(Name, Icon, functionID, ParentSys, prefabPath)
};

struct DRGemType : GameDataRowBase {
  IntMap SynthesisNum;  // gem type → gems that one synthesis takes
  IntMap ResetNum;      // price of a reset
  IntMap Result;        // gem type → gems that one synthesis gives
  DESCRIBE(SynthesisNum, ResetNum, Result)
};

struct DRKeyEvolved : GameDataRowBase {
  std::string Name;
  std::string Icon;
  std::string Desc;
  std::string Effect;     // text
  IntFloatMap Attribute;  // ActorAttribute → value
  int32_t UnlockLv = 0;   // unused
  IntList SkillValue;
  DESCRIBE(Name, Icon, Desc, Effect, Attribute, UnlockLv, SkillValue)
};

struct DRHeadIcon : GameDataRowBase {
  std::string Name;  // unused
  int32_t Type = 0;  // 1 icon, 2 frame
  std::string Icon;
  int32_t UnlockCondition = 0;  // HeadIconUnlockType
  int32_t Parameter = 0;        // level, hero or skin of the condition
  int32_t ShowState = 0;        // 1 always listed, 2 once unlocked, else never
  DESCRIBE(Name, Type, Icon, UnlockCondition, Parameter, ShowState)
};
