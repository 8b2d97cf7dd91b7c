#pragma once
// What numbers in tables and server messages stand for.

#include <cstdint>

#include "engine/core/describe.h"

namespace Const::TableDefine {

enum class ConstType {
  HeroHp = 1,
  HeroAtk = 2,
  HeroDef = 3,
  HeroSpeed = 4,
  HeroHurtInterval = 5,
  EnemyDestoryTime = 6,
  Bomb = 8,
  ItemDestoryTime = 9,
  ItemDestoryDistance = 10,
  ADRebornAddHp = 11,
  ADRebornCountLimit = 12,
  CoinRebornAddHp = 13,
  DiamondRebornAddHp = 14,
  LevelRebornLimit = 15,
  LevelCoinRebornInitCount = 16,
  LevelCoinRebornStep = 17,
  LevelDiamondRebornInitCount = 18,
  LevelDiamondRebornStep = 19,
  BattleNormalSpeed = 20,
  BattleDoubelSpeed = 21,
  ChallengeCoinRebornStep = 22,
  ChallengeDiamondRebornInitCount = 23,
  ChallengeDiamondRebornStep = 24,
  DayChallengeRebornLimit = 25,
  DayChallengeCoinRebornInitCount = 26,
  DayChallengeCoinRebornStep = 27,
  DayChallengeDiamondRebornInitCount = 28,
  DayChallengeDiamondRebornStep = 29,
  RebornTime = 30,
  EnergeInterval = 31,
  MaxEnergy = 32,
  NormalEnergyCost = 39,
  DailyChallengeEnergyCost = 40,
  DailyChallengeGemBuyCost = 43,
  HeroShild = 45,
  DailyChallengeTimes = 46,
  QuickPatrolEnergyCost = 49,
  DailyChallengeGemBuyCount = 50,
  DailyGoldRebornLimit = 51,
  DailyGoldCoinRebornInitCount = 52,
  DailyGoldCoinRebornStep = 53,
  DailyGoldDiamondRebornInitCount = 54,
  DailyGoldDiamondRebornStep = 55,
  CommentItemID = 72,
  CommentItemCount = 73,
  DailyPetRebornLimit = 75,
  DailyPetCoinRebornInitCount = 76,
  DailyPetCoinRebornStep = 77,
  DailyPetDiamondRebornInitCount = 78,
  DailyPetDiamondRebornStep = 79,
  DailyHeroFightCount = 80,
  PetLvUpNeedStar = 81,
  TryPetID = 82,
  TryPetMaxLevel = 83,
  TryPetUnLock = 84,
  LevelDoubleIntervalLimit = 87,
  LevelDoubleLimit = 88,
  PowerLevelDoubleLimit = 89,
  PowerLevelDoubleIntervalLimit = 90,
  TryOtherWeapon_MinLevel = 91,
  TryOtherWeapon_MaxLevel = 92,
  TryOtherWeapon_Interval = 93,
  TryOtherWeapon_Limit = 94,
  TrySWeapon_MinLevel = 95,
  TrySWeapon_MaxLevel = 96,
  TrySWeapon_Interval = 97,
  TrySWeapon_Limit = 98,
  TurnTableAD_Limit = 100,
  FightRefresh_Limit = 102,
  FightGetAllWeapon_Limit = 103,
  SuppressingFire_Limit = 104,
  LevelDiamondBox_Limit = 105,
  LevelBoxTriple_Limit = 106,
  LockResurrectionTime = 109,
  MonthCardAndAdLevel = 112,
  AssetAdCd = 122,
  IntensifierDrawADCount = 130,
  VibrateTime = 131,
  DailyChipFightCount = 132,
  DailyPetFightCount = 133,
  ResurrectionDelayTime = 134,
  ADMarqueeCountLimitInBattle = 135,
  PetSaveTimeBackDis = 136,
  PetSaveTimeNearSpdUp = 137,
  CloseInvitationCodeLevel = 144,
  BlindBoxTarget = 145,
  Trial_HeroInitCount = 146,
  Trial_HeroLvAddCount = 147,
  CDReduceLimit = 148,
  Trial_HerePickExpRange = 149,
  TrialSweepLevelOffset = 150,
  MaxMoveSpd = 151,
  MonsterHunterDrop = 152,
  MonsterResearcherDrop = 153,
  RecruitShowListCount = 155,
  GuildCreateItem = 163,
  GuildCreateItemNum = 164,
  GuildRenameCost = 165,
  GuildFlowerCount = 166,
  GuildNameMaxlength = 172,
  GuildNoticeMaxlength = 173,
  GuildRenameCD = 174,
  SweetLimit = 201,
  LevelEndDoubleLimit = 214,
  LowValueADCountLimit = 215,
  HighValueADCountLimit = 216,
  GuildRoleS_Amount = 228,
  GuildRoleA_Amount = 229,
  GuildRoleB_Amount = 230,
  GuildEx_Other_Amount = 232,
  GuildRoleSS_Amount = 234,
  GuildEx_max_count = 235
};

// The kind of an actor.
enum class ActorType {
  Invalid = -1,
  Hero = 0,
  EnemyNormal = 1,
  EnemyElite = 2,
  EnemyEliteEx = 3,
  EnemyBoss = 4,
  EnemySummon = 5,
  SceneItem = 6
};

// How an actor picks a target.
enum class ActorSearchType {
  Default = 0,
  RandomDir = 1,
  Nearest = 2,
  Random = 3,
  RandomArea = 4,
  Special = 5
};

// The outcomes of a ruins-mode event.
ENUM(ExploreSubEvent_Type, AddBloodForLimit = 1, AddBloodLimit = 2, SubBlood_GetPills = 3,
     SubBlood_SelPills = 4, SelPills = 5, AddCoin = 6, SubRandCoin_GetPills = 7, SubRandCoin_SelPills = 8,
     AddRandCoin = 9, SubRandBlood_SelPills = 10, AddRandBlood = 11, SubCoin_GetPills = 12,
     SubCoin_SelPills = 13);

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

// Item quality.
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

// Equipment slots.
enum class EquipPart { All = 0, Helmet = 1, Armor = 2, Glove = 3, Belt = 4, Pant = 5, Shoe = 6 };

// What an equipment or chip detail screen offers.
enum class EquipOnClickType { None = -1, Wear = 0, Unload = 1, Change = 2, ShowMoney = 3, ShowEquipList = 4 };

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

// Gift-bag periods.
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

// What a common information pop-up shows.
enum class InfoType { item = 0, box = 1 };

// Accessory kinds.
enum class AccessoryType { Attack = 0, Hp = 1 };

// Kinds of rolling notices in battle.
enum class MarqueeType { Gold = 0, Skill = 1, Diamond = 2 };

// What a synthesis screen merges.
enum class SynthesisType { None = 0, Mixture = 1, Accessory = 2, Pet = 3, Chip = 4 };

// Day or night.
enum class TimeType { None = 0, Day = 1, Night = 2 };

// How a drop entry is rolled.
enum class DropType { MustFall = 1, RandomOne = 2, RandomAlone = 3, EndlessShopSoul = 4 };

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

// Shop and offer kinds.
ENUM(StoreType, None = 0, ChapterGift = 1, DailyShop = 2, Diamond = 3, Gold = 4, TimelessSupplyBox = 5,
     NormalSupplyBox = 6, DayGift = 7, WeekGfit = 8, MonthGift = 9, Growthfund = 10, EliteFund = 11,
     ExpertFund = 12, LimitedTimeGift = 13, Pet = 14, PetChip = 15, EquOrder = 16, PetOrder = 17,
     AccOrder = 18, RoleRecruit = 19, SpecialRecruit = 20, SeasonOrder = 21, BlindBox = 22, GemsRole = 23,
     ChipCardPools = 24, AccCardPools = 25, SecretCardPools = 26, ActivityGacha = 27);

// Task kinds.
enum class TaskType {
  None = 0,
  DailyTask = 1,
  WeeklyTask = 2,
  Achievement = 3,
  ActivityTask = 4,
  MainLineTask = 6,
  SecretKeyTask = 7,
  FestivalTask = 8,
  GrowTask = 9,
  RoleTask = 10,
  LevelTask = 11,
  SroleTask = 12,
  NewActivity = 108,
  GuildTask = 109
};

// Growth-fund kinds.
enum class FundType { Grow = 10, Elite = 11, Expert = 12, Master = 30, Leader = 31 };

// Difficulty modes.
enum class LevelMode { Common = 0, Elite = 1, Nightmare = 2 };

// Battle alerts.
enum class EventAlerts { None = 0, LargeWaves = 1, Boss = 2 };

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

// The targets of a jump to another screen.
enum class SkipType {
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
  NewActivity = 14,
  PayGachaActivity = 15,
  Guild = 16
};

// Limited gift kinds.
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

// Pet kinds.
enum class PetType { All = -1, BattlePet = 0, FuncPet = 1 };

// The attribute a pet adds.
enum class PetAttAdd { Attack = 1, Hp = 2 };

// The screens that show a month-card banner.
enum class MonthCardBannerType {
  None = 0,
  UIcostCommon = 1,
  UIBattleSkill = 2,
  UIBattleRevive = 3,
  UILevelSettle = 4,
  UIPatrol = 5
};

// Hero proficiency grades.
enum class RoleProficencyType {
  Probation = 0,
  Advanced = 1,
  Skilled = 2,
  Senior = 3,
  Expert = 4,
  Master = 5
};

// The pages that give something for each video: the column AdResource.Type.
ENUM(AdResType, Talent = 1, Role = 2, Pet = 3);

// Box privileges.
enum class BoxPrivilegeType { Equip = 1, Chip = 2, Role = 3, Pet = 4 };

// Month-card tiers.
enum class MonthCardGear { NormalMonth = 1, SpecialMonth = 2, ThreeNoAds = 3, ForeveNoAds = 4 };

// Month-card kinds.
enum class MonthCardType { Diamond = 1, Role = 2, Pet = 3, Chip = 4, Free = 6 };

// Advertisement-limited rewards.
ENUM(AdControlType, ChapterBox = 1, HandbookStar = 2, AchLevel = 3);

// Hero ranks.
enum class RoleRank { B = 1, A = 2, S = 3, SS = 4 };

// How a hero is shown.
enum class RoleStatue { Show = 1, ActiveShow = 2, No = 3 };

// Portrait and frame.
enum class HeadIconType { HeadIcon = 1, Frame = 2 };

// How a portrait is unlocked.
enum class HeadIconUnlockType { Default = 1, PassLevel = 2, GetRole = 3, Skin = 4 };

// Shop answer kinds.
enum class ShopRspType { None = 0, EquipShopType = 1, PetShopType = 2, ChipShopType = 3, RoleShopType = 4 };

// The two void-shop currencies.
enum class VoidShopType { Void = 1, Crystal = 2 };

// The pages of festival and new activities.
enum class FestivalActivityType {
  None = 0,
  SignIn = 1,
  GiftBag = 2,
  Gacha = 3,
  TurnCard = 4,
  Shop = 5,
  CumulativeRecharge = 6,
  Task = 7,
  DungeonLevel = 8,
  Vote = 9,
  DoubleChallenge = 10,
  DoubleShop = 11,
  GachaTimesAward = 12,
  RoleCultivate = 13,
  Rank = 14,
  BattlePass = 15,
  Privilege = 16,
  Trail = 17,
  PayBack = 18,
  LuckyDraw = 29,
  Halloween = 30,
  NewCumulativeRecharge = 31,
  DragonTreasure = 32
};

// Activity kinds.
enum class ActivityType { None = 0, Festivate = 1, Gacha = 2, PayGacha = 3, BlindBox = 4, StarSummon = 5 };

// Idle placements.
enum class IdleType { Patrol = 0, Training = 1, Institute = 2 };

// How an idle placement is unlocked.
enum class IdleUnlockType { Item = 1, Money = 2, Free = 3 };

// The common shops.
enum class CommonShopType { Hero = 1, Activity = 2, Guild = 3 };

// Refresh periods.
enum class RefreshType { day = 1, week = 2, month = 3, None = 4 };

// Pages of the recruiting screen.
enum class GameRecruiterType { List = 1, Task = 2, Share = 3, Grow = 4 };

// Draw kinds.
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

// Pet chip slots.
ENUM(PetChipPart, All = 0, Left = 1, Mid = 2, Right = 3);

// Handbook pages.
enum class HandbookType { Skill = 1, Monster = 2, Hero = 3, Equip = 4 };

// Handbook bonus kinds.
enum class HandbookExType {
  Skin = 1,
  HeroBond = 2,
  EquipBond = 21,
  AccBond = 22,
  PetBond = 23,
  ChipBond = 24
};

// Handbook sub-pages.
enum class HandbookSubType {
  WeaponSkillOrLordMonster = 1,
  PassSkillOrEliteMonster = 2,
  SuperWeaponSkillOrNormalMonster = 3
};

// Handbook bonus attributes.
enum class HandbookAbility { Atk = 1, Def = 2, Speed = 3 };

// The condition that unlocks a function.
enum class OpenFuncCondition {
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

// Festival themes.
enum class FestivalType { Invalid = -1, None = 0, Christmas = 1, NewYear = 2, Flower = 3 };

}  // namespace Const::TableDefine

namespace Const::TableDefine::Level {

// The kind of a level.
enum class LevelType {
  Test = -1,
  Normal = 0,
  Challenge = 1,
  DailyChallenge = 2,
  DailyActivity = 3,
  Chip = 4,
  HeroDebris = 5,
  Pet = 6,
  Trial = 7,
  Christmas = 8,
  NewYear = 9,
  Guild = 10,
  Gold = 21,
  Tower = 22,
  Ruins = 23
};

// The rule by which a level is passed.
enum class PassType { Clear = 0, KillAmount = 1, KillBoss = 2, Survival = 3 };

// What passing a level often enough gives: the column LevelEffect.Type.
enum class EffectType { BattleSpeed = 1, Items = 2, PickRange = 3, WeakerEnemies = 4 };

}  // namespace Const::TableDefine::Level

namespace Const::TableDefine::MoveLayer {

// Where an actor moves.
inline constexpr int32_t Floor = 0;
inline constexpr int32_t InAir = 1;
inline constexpr int32_t FloorAndInAir = 2;

}  // namespace Const::TableDefine::MoveLayer

namespace Const::TableDefine::Audio {

// Ids of fixed sound events (DRAudio rows). Other sounds are named by a column or a template.
enum class AudioIDType {
  BeginMenuBgm = 1001,
  MainSceneBgm = 1002,
  WheelDrawBGM = 1014,
  BossBgm = 1105,
  RewardGetItem = 2002,
  GetRes = 2003,
  GetDiamond = 2004,
  PopUI = 2005,
  DrawCard = 2006,
  EquipmentSynthesis = 2007,
  PopText = 2008,
  TalentUnlock = 2009,
  TurntableShow = 2010,
  Turntableturning = 2011,
  TurntablePick = 2012,
  PickTreasureChest = 2013,
  PickMagnet = 2014,
  PickExp = 2015,
  PickItem = 2016,
  PickBomb = 2017,
  RestoreHP = 2018,
  BossWarning = 2019,
  HeroLevUp = 2020,
  BattleVictory = 2021,
  BattleFail = 2022,
  WaveWarning = 2023,
  LevelRules = 2024,
  WallHit = 2025,
  EnemyFall = 2026,
  BreakChest = 2027,
  PickAdrenaline = 2028,
  WheelDraw = 2032,
  WheelDrawBat = 2033,
  WheelDrawBat2 = 2034,
  GachaBGM = 5001,
  SRoleSound = 5002,
  ARoleSound = 5003,
  BRoleSound = 5004,
  Tap = 6001,
  Upgrade = 6024,
  GemMerge = 6025,
  Intensify = 6026,
  Intensified = 6027,
  QualityUp = 6028,
  GemRefine = 6031
};

// The sound group of an audio row, which decides its volume setting.
ENUM(Type, None = 0, Voice = 1, Music = 2, Sound = 3, WeaponSound = 4);

// TypeMax, the highest sound group.
inline constexpr int32_t TypeMax = 4;

}  // namespace Const::TableDefine::Audio

namespace Const::TableDefine::Skill {

// The column SkillValue.Condition: who uses the row.
enum class ValueCondition { RunSkill = 1, HeroStudy = 2, Wall = 4 };

// Skill trigger conditions.
enum class Condition { None = 0, LoseHp = 1, KillActor = 2 };

// What a buff resistance reduces.
enum class BuffResistanceType { Damage = 0, Time = 1 };

}  // namespace Const::TableDefine::Skill
