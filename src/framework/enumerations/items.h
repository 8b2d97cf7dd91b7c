#pragma once
// What numbers in the tables of items, equipment, heroes, war machines and the handbook stand for.

#include "engine/core/describe.h"

namespace Const::TableDefine {

// The type column of items.
enum class ItemType {
  Physical = 1,
  PlayerExp = 2,
  Diamond = 3,
  Gold = 4,
  GemExp = 5,
  HpBottle = 6,
  Magnet = 7,
  Bomb = 8,
  EvolutionMaterial = 9,
  BoxKey = 10,
  ResurrectionCoin = 11,
  EquipSyntheticProps = 12,
  EquipmentDrawing = 13,
  Gift = 14,
  BoxItem = 15,
  BoxWeapon = 16,
  BoxGold = 17,
  RandomEquip = 18,
  IdleGold = 19,
  PetFragment = 20,
  PetSkin = 21,
  PetBox_Fight = 22,
  WeaponbBox_Fight = 23,
  BoxDiamond = 24,
  Adrenaline = 25,
  HeroExchange = 26,
  PointsWallCurrency = 27,
  OptionalBox = 28,
  VoidStoreCurrency = 29,
  PetSynProps = 30,
  KnifeExp = 31,
  GemLvupExp = 32,
  DebrisRoleB = 33,
  DebrisRoleA = 34,
  DebrisRoleS = 35,
  RoleSkin = 36,
  ItemSkill_Fight = 37,
  CityLord = 41,
  Gem = 47,
  Wall = 48
};

enum class Quality {
  Invaild = 0,
  White = 1,
  Green = 2,
  Blue = 3,
  Purple = 4,
  Golden = 5,
  Red = 6,
  Pink = 7,
  Chromatic = 8
};

// Quality grades with sub-steps.
enum class QualityLevel {
  White = 1,
  Green = 2,
  Blue = 3,
  Purple = 4,
  Purple_1 = 5,
  Purple_2 = 6,
  Purple_3 = 7,
  Golden = 8,
  Golden_1 = 9,
  Golden_2 = 10,
  Golden_3 = 11,
  Golden_4 = 12,
  Red = 13,
  Red_1 = 14,
  Red_2 = 15,
  Red_3 = 16,
  Red_4 = 17,
  Red_5 = 18,
  Pink = 19,
  Pink_1 = 20,
  Pink_2 = 21,
  Pink_3 = 22,
  Pink_4 = 23,
  Pink_5 = 24,
  Rainbow = 25,
  Rainbow_1 = 26,
  Rainbow_2 = 27,
  Rainbow_3 = 28,
  Rainbow_4 = 29,
  Rainbow_5 = 30
};

enum class EquipPart { All = 0, Helmet = 1, Armor = 2, Glove = 3, Belt = 4, Pant = 5, Shoe = 6 };

// What an equipment or chip detail screen offers.
enum class EquipOnClickType { None = -1, Wear = 0, Unload = 1, Change = 2, ShowMoney = 3, ShowEquipList = 4 };

// What a common information pop-up shows.
enum class InfoType { item = 0, box = 1 };

enum class AccessoryType { Attack = 0, Hp = 1 };

enum class SynthesisType { None = 0, Mixture = 1, Accessory = 2, Pet = 3, Chip = 4 };

// The first id of each item id range.
enum class TableType {
  None = -1,
  Item = 200000,
  Equip = 300000,
  Accessory = 400000,
  Role = 500000,
  Chip = 600000,
  Skin = 700000,
  Pet = 800000,
  PetChip = 1000000
};

// Where an item can be obtained.
enum class WayType {
  Shop = 1,
  Chapter = 2,
  Activity = 3,
  Challenge = 4,
  DailyActivity = 5,
  DailyRechargeGift = 6,
  AdPrivilege = 7,
  Fund = 8,
  MonthCard = 9,
  ShopChip = 10,
  Patro = 11,
  HeroTower = 12,
  ClimbTower = 13,
  TargetTask = 14,
  NewActivity = 15,
  ActivityTask = 16,
  Newbie_Sign = 17,
  Energy_Title = 18
};

enum class PetType { All = -1, BattlePet = 0, FuncPet = 1 };

// The attribute a pet adds.
enum class PetAttAdd { Attack = 1, Hp = 2 };

enum class RoleProficencyType {
  Probation = 0,
  Advanced = 1,
  Skilled = 2,
  Senior = 3,
  Expert = 4,
  Master = 5
};

enum class RoleRank { B = 1, A = 2, S = 3, SS = 4 };

// How a hero is shown.
enum class RoleStatue { Show = 1, ActiveShow = 2, No = 3 };

// Portrait and frame.
enum class HeadIconType { HeadIcon = 1, Frame = 2 };

// How a portrait is unlocked.
enum class HeadIconUnlockType { Default = 1, PassLevel = 2, GetRole = 3, Skin = 4 };

enum class IdleType { Patrol = 0, Training = 1, Institute = 2 };

// How an idle placement is unlocked.
enum class IdleUnlockType { Item = 1, Money = 2, Free = 3 };

ENUM(PetChipPart, All = 0, Left = 1, Mid = 2, Right = 3);

enum class HandbookType { Skill = 1, Monster = 2, Hero = 3, Equip = 4 };

enum class HandbookExType {
  Skin = 1,
  HeroBond = 2,
  EquipBond = 21,
  AccBond = 22,
  PetBond = 23,
  ChipBond = 24
};

enum class HandbookSubType {
  WeaponSkillOrLordMonster = 1,
  PassSkillOrEliteMonster = 2,
  SuperWeaponSkillOrNormalMonster = 3
};

enum class HandbookAbility { Atk = 1, Def = 2, Speed = 3 };

}  // namespace Const::TableDefine
