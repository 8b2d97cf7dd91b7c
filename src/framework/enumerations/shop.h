#pragma once
// What numbers in the tables of the shop, of offers, passes and videos stand for.

#include "engine/core/describe.h"

namespace Const::TableDefine {

// The keys of DRMonth.SpecialPrivilege.
enum class PrivilegeType {
  PatrolIncome = 1,
  FastPatro = 2,
  TimeSpeed = 3,
  ChallengeSweep = 4,
  NoAds = 5,
  PhysicalLimit = 6,
  SkillRefreshTimes = 7,
  SweetNoLimit = 11,
  GetAllSkill = 12,
  GuildContribute = 13,
  Unknow = 14
};

enum class GiftBagType {
  DailyGift = 1,
  WeekGift = 2,
  MonthGift = 3,
  FestivalGift = 4,
  EveryDay = 5,
  OneKeyDailyGiftBag = 6
};

// How a price is paid.
enum class CurrencyType { Free = 1, Money = 2, Diamond = 3, Gold = 4, Item = 5 };

ENUM(StoreType, None = 0, ChapterGift = 1, DailyShop = 2, Diamond = 3, Gold = 4, TimelessSupplyBox = 5,
     NormalSupplyBox = 6, DayGift = 7, WeekGfit = 8, MonthGift = 9, Growthfund = 10, EliteFund = 11,
     ExpertFund = 12, LimitedTimeGift = 13, Pet = 14, PetChip = 15, EquOrder = 16, PetOrder = 17,
     AccOrder = 18, RoleRecruit = 19, SpecialRecruit = 20, SeasonOrder = 21, BlindBox = 22, GemsRole = 23,
     ChipCardPools = 24, AccCardPools = 25, SecretCardPools = 26, ActivityGacha = 27);

enum class FundType { Grow = 10, Elite = 11, Expert = 12, Master = 30, Leader = 31 };

enum class LimitGiftsType {
  Normal = 1,
  Beginner = 2,
  BreakIce = 3,
  Talent = 4,
  Fail = 5,
  OverflowPushGift = 6,
  Cycle = 7,
  Serial = 8,
  Daily = 10
};

// The screens that show a month-card banner.
enum class MonthCardBannerType {
  None = 0,
  UIcostCommon = 1,
  UIBattleSkill = 2,
  UIBattleRevive = 3,
  UILevelSettle = 4,
  UIPatrol = 5
};

// The pages that give something for each video: the column AdResource.Type.
ENUM(AdResType, Talent = 1, Role = 2, Pet = 3);

enum class BoxPrivilegeType { Equip = 1, Chip = 2, Role = 3, Pet = 4 };

enum class MonthCardGear { NormalMonth = 1, SpecialMonth = 2, ThreeNoAds = 3, ForeveNoAds = 4 };

enum class MonthCardType { Diamond = 1, Role = 2, Pet = 3, Chip = 4, Free = 6 };

// Advertisement-limited rewards.
ENUM(AdControlType, ChapterBox = 1, HandbookStar = 2, AchLevel = 3);

enum class ShopRspType { None = 0, EquipShopType = 1, PetShopType = 2, ChipShopType = 3, RoleShopType = 4 };

// The two void-shop currencies.
enum class VoidShopType { Void = 1, Crystal = 2 };

enum class CommonShopType { Hero = 1, Activity = 2, Guild = 3 };

// Pages of the recruiting screen.
enum class GameRecruiterType { List = 1, Task = 2, Share = 3, Grow = 4 };

enum class GachaType {
  Equip = 1,
  RoleChip = 2,
  Role = 3,
  Pet = 4,
  Blindbox = 5,
  GemsRole = 6,
  Chip = 7,
  Acc = 8,
  Activity = 9
};

}  // namespace Const::TableDefine
