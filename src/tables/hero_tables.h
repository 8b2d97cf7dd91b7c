// Rows of the hero tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRRole : GameDataRowBase {
  std::string Name;
  std::string Head;
  std::string Icon;
  std::string IconFrame;
  std::string Desc;
  int32_t Quality = 0;
  int32_t Rank = 0;
  bool IsSpecial = false;
  int32_t ShowState = 0;
  bool IsRandomFragment = false;
  std::string Portrait;
  float Offset = 0;
  std::string StaticPortrait;
  std::string Model;
  std::string Card;
  StringList GetWay;
  IntStringMap Video;
  bool IsDefault = false;
  IntMap UnlockItem;
  float BaseAtk = 0;
  float BaseHp = 0;
  float GrowAtk = 0;
  float GrowHp = 0;
  IntMap SkillStar;
  IntMap PassiveStar;
  IntMap StudyId;
  IntStringMap StudyIdDesc;
  IntStringMap Proficiency;
  int32_t LvCost = 0;
  int32_t RoleLvGroup = 0;
  IntMap TransformFragment;
  int32_t ExchangeRate = 0;
  IntList Skin;
  std::string PortraitBackdrop;
  float Coefficient = 0;
  bool IsUnlock = false;
  IntList PassiveEffect;
  IntStringMap Voice;
  DESCRIBE(Name, Head, Icon, IconFrame, Desc, Quality, Rank, IsSpecial, ShowState, IsRandomFragment, Portrait,
           Offset, StaticPortrait, Model, Card, GetWay, Video, IsDefault, UnlockItem, BaseAtk, BaseHp,
           GrowAtk, GrowHp, SkillStar, PassiveStar, StudyId, StudyIdDesc, Proficiency, LvCost, RoleLvGroup,
           TransformFragment, ExchangeRate, Skin, PortraitBackdrop, Coefficient, IsUnlock, PassiveEffect,
           Voice)
};

struct DRRoleLv : GameDataRowBase {
  int32_t Lv = 0;
  int32_t RankGroup = 0;
  int32_t FragmentNum = 0;
  int32_t MoneyNum = 0;
  IntList SkillValue;
  DESCRIBE(Lv, RankGroup, FragmentNum, MoneyNum, SkillValue)
};

struct DRRoleSkin : GameDataRowBase {
  std::string Name;
  std::string Head;
  std::string Icon;
  StringList GetWay;
  std::string Portrait;
  float Offset = 0;
  std::string StaticPortrait;
  std::string Model;
  IntStringMap Video;
  IntMap UnlockItem;
  IntMap RepeatInvert;
  int32_t WeaponId = 0;
  int32_t ShowState = 0;
  int32_t SkinAttribute = 0;
  int32_t SkinEffect = 0;
  int32_t Role = 0;
  std::string PortraitBackdrop;
  std::string DressGrade;
  int32_t Quality = 0;
  DESCRIBE(Name, Head, Icon, GetWay, Portrait, Offset, StaticPortrait, Model, Video, UnlockItem, RepeatInvert,
           WeaponId, ShowState, SkinAttribute, SkinEffect, Role, PortraitBackdrop, DressGrade, Quality)
};

struct DRRoleCultivate : GameDataRowBase {
  int32_t Group = 0;
  int32_t Roleid = 0;
  int32_t RoleLV = 0;
  IntMap Reward;
  DESCRIBE(Group, Roleid, RoleLV, Reward)
};
