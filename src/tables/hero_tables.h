#pragma once
// Rows of the hero tables.
#include "tables/game_data_row_base.h"

struct DRRole : GameDataRowBase {
  std::string Name;
  std::string Head;
  std::string Icon;
  std::string IconFrame;  // empty: the usual frame
  std::string Desc;
  int32_t Quality = 0;  // TableDefine::Quality
  int32_t Rank = 0;     // RoleRank
  bool IsSpecial = false;
  int32_t ShowState = 0;          // 1 always listed, 2 once the player has it, 3 never
  bool IsRandomFragment = false;  // unused
  std::string Portrait;           // animated
  float Offset = 0;               // of the portrait
  std::string StaticPortrait;     // picture
  std::string Model;
  std::string Card;
  StringList GetWay;         // texts
  IntStringMap Video;        // 1 normal, 2 super, 3 a third skill → name
  bool IsDefault = false;    // unused
  IntMap UnlockItem;         // its item first
  float BaseAtk = 0;         // at level 1
  float BaseHp = 0;          // at level 1
  float GrowAtk = 0;         // for each further level
  float GrowHp = 0;          // for each further level
  IntMap SkillStar;          // its weapon → level + 1; the last entry counts in battle
  IntMap PassiveStar;        // passive weapons → level + 1
  IntMap StudyId;            // hero level → SkillValue row
  IntStringMap StudyIdDesc;  // hero level → text
  IntStringMap Proficiency;  // points → ItemCount; six steps, ascending
  int32_t LvCost = 0;        // item that raises its level
  int32_t RoleLvGroup = 0;   // RoleLv.RankGroup
  IntMap TransformFragment;  // what a duplicate turns into; empty: UnlockItem
  int32_t ExchangeRate = 0;  // crystals for one keepsake; at least 1
  IntList Skin;
  std::string PortraitBackdrop;  // behind the figure of a hero who joins
  float Coefficient = 0;         // factor on his damage, but for critical hits, and on what his page tells
  bool IsUnlock = false;         // everybody owns him from the first day
  IntList PassiveEffect;         // SkillValue rows; the first is shown
  IntStringMap Voice;            // 1 selected, 2 battle start, 3 super skill, 4 and 5 at 75 and 25 % → sound
  DESCRIBE(Name, Head, Icon, IconFrame, Desc, Quality, Rank, IsSpecial, ShowState, IsRandomFragment, Portrait,
           Offset, StaticPortrait, Model, Card, GetWay, Video, IsDefault, UnlockItem, BaseAtk, BaseHp,
           GrowAtk, GrowHp, SkillStar, PassiveStar, StudyId, StudyIdDesc, Proficiency, LvCost, RoleLvGroup,
           TransformFragment, ExchangeRate, Skin, PortraitBackdrop, Coefficient, IsUnlock, PassiveEffect,
           Voice)
};

struct DRRoleLv : GameDataRowBase {
  int32_t Lv = 0;
  int32_t RankGroup = 0;
  int32_t FragmentNum = 0;  // Role.LvCost items to the next level
  int32_t MoneyNum = 0;     // gold to the next level
  IntList SkillValue;       // what the step to the next level unlocks
  DESCRIBE(Lv, RankGroup, FragmentNum, MoneyNum, SkillValue)
};

struct DRRoleSkin : GameDataRowBase {
  std::string Name;
  std::string Head;
  std::string Icon;
  StringList GetWay;
  std::string Portrait;        // animated
  float Offset = 0;            // of the portrait
  std::string StaticPortrait;  // picture
  std::string Model;
  IntStringMap Video;  // as in Role
  IntMap UnlockItem;
  IntMap RepeatInvert;        // what a duplicate turns into
  int32_t WeaponId = 0;       // carried instead of the hero's own
  int32_t ShowState = 0;      // unused
  int32_t SkinAttribute = 0;  // EquipmentEff row
  int32_t SkinEffect = 0;     // which look the weapon's effects have; 0: the usual
  int32_t Role = 0;
  std::string PortraitBackdrop;  // behind the figure of a hero who joins
  std::string DressGrade;        // unused
  int32_t Quality = 0;
  DESCRIBE(Name, Head, Icon, GetWay, Portrait, Offset, StaticPortrait, Model, Video, UnlockItem, RepeatInvert,
           WeaponId, ShowState, SkinAttribute, SkinEffect, Role, PortraitBackdrop, DressGrade, Quality)
};

struct DRRoleCultivate : GameDataRowBase {
  int32_t Group = 0;  // ActivityList.RelatId
  int32_t Roleid = 0;
  int32_t RoleLV = 0;  // hero level needed
  IntMap Reward;
  DESCRIBE(Group, Roleid, RoleLV, Reward)
};
