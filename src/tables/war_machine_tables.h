// Rows of the war machine and chip tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRWarMachine : GameDataRowBase {
  int32_t Group = 0;
  int32_t Star = 0;
  int32_t Aattke = 0;
  int32_t Time = 0;
  int32_t SkillGroup = 0;
  IntMap CostItem;
  std::string Icon;
  std::string Name;
  std::string Desc;
  int32_t ShowState = 0;
  int32_t Quality = 0;
  bool IsUnlock = false;
  std::string Portrait;
  float Offset = 0;
  std::string StaticPortrait;
  std::string Model;
  int32_t Weapon = 0;
  float Boss = 0;
  DESCRIBE(Group, Star, Aattke, Time, SkillGroup, CostItem, Icon, Name, Desc, ShowState, Quality, IsUnlock,
           Portrait, Offset, StaticPortrait, Model, Weapon, Boss)
};

struct DRWarMachineLv : GameDataRowBase {
  int32_t Lv = 0;
  int32_t Group = 0;
  int32_t ItemId = 0;
  int32_t ItemNum = 0;
  int32_t MoneyNum = 0;
  int32_t UpValue = 0;
  DESCRIBE(Lv, Group, ItemId, ItemNum, MoneyNum, UpValue)
};

struct DRWarMachineSkillLv : GameDataRowBase {
  int32_t Lv = 0;
  int32_t Group = 0;
  int32_t ItemId = 0;
  int32_t ItemNum = 0;
  int32_t SkillValueId = 0;
  DESCRIBE(Lv, Group, ItemId, ItemNum, SkillValueId)
};

struct DRWarMachineField : GameDataRowBase {
  int32_t GameLv = 0;
  DESCRIBE(GameLv)
};

struct DRWarChip : GameDataRowBase {
  int32_t Type = 0;
  int32_t Part = 0;
  std::string Icon;
  std::string Name;
  int32_t Quality = 0;
  int32_t SetEffect_1 = 0;
  int32_t SetEffect_2 = 0;
  int32_t SkillGroup_1 = 0;
  int32_t SkillGroup_2 = 0;
  int32_t SkillGroup_3 = 0;
  int32_t SkillGroup_4 = 0;
  int32_t SkillGroup_5 = 0;
  int32_t Exp = 0;
  DESCRIBE(Type, Part, Icon, Name, Quality, SetEffect_1, SetEffect_2, SkillGroup_1, SkillGroup_2,
           SkillGroup_3, SkillGroup_4, SkillGroup_5, Exp)
};

struct DRWarChipLv : GameDataRowBase {
  int32_t EquipmentLevel = 0;
  int32_t UpExp = 0;
  int32_t UpValue = 0;
  DESCRIBE(EquipmentLevel, UpExp, UpValue)
};

struct DRWarChipSkill : GameDataRowBase {
  int32_t Group = 0;
  int32_t SkillValueId = 0;
  int32_t Weight = 0;
  DESCRIBE(Group, SkillValueId, Weight)
};
