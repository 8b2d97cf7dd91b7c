#pragma once
// Rows of the war machine and chip tables.
#include "tables/game_data_row_base.h"

struct DRWarMachine : GameDataRowBase {
  int32_t Group = 0;  // the machine; its rows are its stars
  int32_t Star = 0;
  int32_t Aattke = 0;      // attack
  int32_t Time = 0;        // seconds that it stays in the fight
  int32_t SkillGroup = 0;  // WarMachineSkillLv.Group
  IntMap CostItem;         // price of this star; of star 1 its own item first
  std::string Icon;
  std::string Name;
  std::string Desc;
  int32_t ShowState = 0;  // 1: listed
  int32_t Quality = 0;
  bool IsUnlock = false;  // unused
  std::string Portrait;   // animated
  float Offset = 0;       // of the portrait
  std::string StaticPortrait;
  std::string Model;
  int32_t Weapon = 0;
  float Boss = 0;  // factor on damage to bosses
  DESCRIBE(Group, Star, Aattke, Time, SkillGroup, CostItem, Icon, Name, Desc, ShowState, Quality, IsUnlock,
           Portrait, Offset, StaticPortrait, Model, Weapon, Boss)
};

struct DRWarMachineLv : GameDataRowBase {
  int32_t Lv = 0;
  int32_t Group = 0;   // WarMachine.Group
  int32_t ItemId = 0;  // material to reach Lv
  int32_t ItemNum = 0;
  int32_t MoneyNum = 0;  // gold
  int32_t UpValue = 0;   // attack gained
  DESCRIBE(Lv, Group, ItemId, ItemNum, MoneyNum, UpValue)
};

struct DRWarMachineSkillLv : GameDataRowBase {
  int32_t Lv = 0;
  int32_t Group = 0;   // WarMachine.SkillGroup
  int32_t ItemId = 0;  // material to reach Lv
  int32_t ItemNum = 0;
  int32_t SkillValueId = 0;
  DESCRIBE(Lv, Group, ItemId, ItemNum, SkillValueId)
};

struct DRWarMachineField : GameDataRowBase {
  int32_t GameLv = 0;  // player level that opens the slot
  DESCRIBE(GameLv)
};

struct DRWarChip : GameDataRowBase {
  int32_t Type = 0;  // set
  int32_t Part = 0;  // PetChipPart
  std::string Icon;
  std::string Name;
  int32_t Quality = 0;
  int32_t SetEffect_1 = 0;   // SkillValue of two pieces
  int32_t SetEffect_2 = 0;   // SkillValue of four pieces
  int32_t SkillGroup_1 = 0;  // WarChipSkill.Group from which its first skill is drawn
  int32_t SkillGroup_2 = 0;  // its second
  int32_t SkillGroup_3 = 0;  // its third
  int32_t SkillGroup_4 = 0;  // its fourth
  int32_t SkillGroup_5 = 0;  // its fifth
  int32_t Exp = 0;           // for another chip that takes it
  DESCRIBE(Type, Part, Icon, Name, Quality, SetEffect_1, SetEffect_2, SkillGroup_1, SkillGroup_2,
           SkillGroup_3, SkillGroup_4, SkillGroup_5, Exp)
};

struct DRWarChipLv : GameDataRowBase {
  int32_t EquipmentLevel = 0;
  int32_t UpExp = 0;    // from the level before to EquipmentLevel
  int32_t UpValue = 0;  // added to the chip's first skill
  DESCRIBE(EquipmentLevel, UpExp, UpValue)
};

struct DRWarChipSkill : GameDataRowBase {
  int32_t Group = 0;
  int32_t SkillValueId = 0;
  int32_t Weight = 0;
  DESCRIBE(Group, SkillValueId, Weight)
};
