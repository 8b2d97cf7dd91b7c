/*
 * Gives fixed numbers to the functions that unlock, to their conditions and display, to guide
 * triggers and to the targets of jumps. Each enum counts on its own, so the same word has
 * different numbers in different enums, and a value has to stay with its own type. The ids of
 * Function leave gaps, for example from 82 to 93 and from 122 to 201, so code can't walk them by
 * counting or use them as dense indices.
 */
#pragma once
// The functions that open one after another, and what leads to them.

#include "engine/core/describe.h"

namespace Const::TableDefine {

// The targets of a jump to another screen.
enum class SkipType {
  // These are not Function ids: Shop is 2 here and 3 there, Challenge 6 and 13, BlindBox 12 and
  // 77. A jump target therefore needs a mapping, not a cast, before its function gate can be
  // asked. Zero names no target.
  Main = 1,
  Shop = 2,
  Equip = 3,
  Talent = 4,
  Role = 5,
  Challenge = 6,
  Patro = 7,
  Recruit = 8,
  Acc = 9,
  Pet = 10,
  Chip = 11,
  BlindBox = 12,
  // 13 is left out, so a loop from 1 to 16 meets one number without a name.
  NewActivity = 14,
  PayGachaActivity = 15,
  Guild = 16
};

// The condition that unlocks a function.
enum class OpenFuncCondition {
  // PassLevel is 1 here but 2 in GuideTriggerType, so the two can't be compared as plain numbers.
  // There is no enumerator for 0, and a zeroed value matches none of these conditions.
  PassLevel = 1,
  Challenge = 2,
  WavesTime = 3,
  GetEquipment = 4,
  GetAccessory = 5,
  Level = 6,
  GetHero = 7,
  HeroLevel = 8
};

// How a locked function is shown.
enum class OpenFuncType { Enable = 1, Show = 2, Normal = 3 };

// The function ids (DRFunctionCfg rows), the keys of function gates.
ENUM(Function, None = 0, Talent = 1, ChapterAward = 2, Shop = 3, RechargeAward = 4, Equip = 5, Patrol = 6,
     SevenDays = 7, MonthCard = 8, NoviceSignIn = 9, DailyStore = 10, BiNaSuo = 11, GrowthFund = 12,
     Challenge = 13, RapidPatrol = 14, DailyTasks = 15, DailySignIn = 16, TurnTableSkip = 17,
     DailyRechargeGift = 18, Weapon_Wheel = 19, DailyLevel = 20, DailyGoldLevel = 21, DailyChallenge = 22,
     Accessory = 23, Weapon_box = 24, Resurrection = 25, ChapterGift = 26, ShopGold = 27, Devial_A = 28,
     Devial_B = 29, Review = 30, Weapon_fire = 31, LimitGift = 32, Followup = 33, TalentGift = 34,
     ActivitySignIn = 35, ActivityRecharge = 36, ActivityTask = 37, Pet = 41, PetActivity = 42, TryPet = 43,
     BattlePass = 44, SuppressingFire = 45, ADSkillAllGet = 46, ADSkillRefresh = 47, Role = 48,
     ActivityDiamondCost = 49, IntegralWall = 50, CoiledRecharge = 51, RoleActivity = 52, ChipActivity = 53,
     RoleRecruitment = 54, RoleFragment = 55, PetRecruit = 56, Season = 57, VoidStore = 58, HandBook = 59,
     ShopEquipBox = 60, MonthCardBuy = 61, NoADPowerBuy = 62, MarqueeAD = 63, Chip = 64,
     DailyChallengeSpd_2X = 65, RoleCopySpd_2X = 66, GoldCopySpd_2X = 67, PetCopySpd_2X = 68,
     ChipCopySpd_2X = 69, DailyChallenge_Sweep = 70, RoleCopy_Sweep = 71, GoldCopy_Sweep = 72,
     PetCopy_Sweep = 73, ChipCopy_Sweep = 74, CrystalShop = 75, WeaponSeal = 76, BlindBox = 77,
     StarSummon = 78, ChipTreasure = 79, AccTreasure = 80, Tower = 81, Security = 82, FestivalActivity = 93,
     Lab = 94, Training = 95, Institute = 96, BondEqu = 97, BondAcc = 98, BondPet = 99, BondChip = 100,
     BondHero = 101, Guild = 102, ShareInvitationCode = 106, GameRecruiter = 107, RechargeSign = 109,
     ManyDaysLimitsPackage = 110, LevelTask = 111, RoleTask = 112, SRoleTask = 113, NewbieRecharge = 114,
     NewActivity = 115, PayActivity = 119, Payback = 120, DiscountsGacha = 121, LuckyDraw = 122, Wall = 201,
     HalloweenActivity = 203, NewTotalRecharge = 204, DragonTreasure = 205);

// What starts a tutorial guide.
enum class GuideTriggerType { None = 0, OpenFunc = 1, PassLevel = 2 };

}  // namespace Const::TableDefine
