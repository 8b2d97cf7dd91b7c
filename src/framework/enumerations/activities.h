/*
 * Fixes the numbers by which kinds of activities and tasks are told apart; it holds no logic.
 */
#pragma once
// The kinds of activities and tasks.

namespace Const::TableDefine {

// The numbers have gaps, at 5 and between 12 and 108, so they can't serve as dense array indices.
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

// Gacha is 2 here but 3 in FestivalActivityType, so a value of one must not be cast to the other.
enum class ActivityType { None = 0, Festivate = 1, Gacha = 2, PayGacha = 3, BlindBox = 4, StarSummon = 5 };

// Invalid is -1 and thus differs from None: a test against 0 alone lets it through.
enum class FestivalType { Invalid = -1, None = 0, Christmas = 1, NewYear = 2, Flower = 3 };

}  // namespace Const::TableDefine
