#pragma once
// Rows of the guild tables.
#include "tables/game_data_row_base.h"

struct DRGuildBossData : GameDataRowBase {
  int32_t StartTime = 0;  // unused
  int32_t EndTime = 0;    // unused
  int32_t FightTime = 0;  // seconds
  int32_t LevelID = 0;
  int32_t BossID = 0;
  int32_t ChallengeTimes = 0;  // fights
  IntMap Reward;
  std::string Spine;
  int32_t MaxTimes = 0;    // most boosts that count
  float DamageBonus = 0;   // share for each boost
  int32_t Duration = 0;    // seconds that the boosts last
  IntList EnemyBuffPool;   // rows of GuildBossEffect
  int32_t BuffNumber = 0;  // drawn from them each day
  DESCRIBE(StartTime, EndTime, FightTime, LevelID, BossID, ChallengeTimes, Reward, Spine, MaxTimes,
           DamageBonus, Duration, EnemyBuffPool, BuffNumber)
};

struct DRGuildBossEffect : GameDataRowBase {
  int32_t type = 0;  // 4: the boss carries the buff param1; others act by their id
  float param1 = 0;
  float param2 = 0;
  std::string Desc;
  std::string Icon;
  DESCRIBE(type, param1, param2, Desc, Icon)
};

struct DRGuildBossReward : GameDataRowBase {
  int32_t Type = 0;    // kind of task
  int64_t Target = 0;  // damage
  IntMap Reward;
  DESCRIBE(Type, Target, Reward)
};

struct DRGuildLevelPoints : GameDataRowBase {
  int32_t Criteria = 0;  // score
  IntMap Reward;
  int32_t TimeRequest = 0;  // hours of membership
  DESCRIBE(Criteria, Reward, TimeRequest)
};

struct DRGuildTaskReward : GameDataRowBase {
  int32_t FinishNum = 0;  // points
  IntMap Award;
  DESCRIBE(FinishNum, Award)
};

struct DRGuildShop : GameDataRowBase {
  IntMap Item;
  IntMap PurchaseCost;
  int32_t DailyLimit = 0;
  int32_t UnlockLevel = 0;  // of the guild
  DESCRIBE(Item, PurchaseCost, DailyLimit, UnlockLevel)
};

struct DRGuildAuction : GameDataRowBase {
  int32_t PoolId = 0;  // AssociationLv.AuctionPool
  IntMap Rewards;
  int32_t StartPrice = 0;
  int32_t LowestPrice = 0;
  FloatList ReduceRange;  // least and most share of the start price that one cut takes off
  DESCRIBE(PoolId, Rewards, StartPrice, LowestPrice, ReduceRange)
};

// Nothing reads this table yet.
struct DRGuildLevel : GameDataRowBase {
  std::string Name;
  int32_t LevelId = 0;
  IntList TeamDamageGear;
  IntList TeamDamageReward;
  IntList TeamDamageRewardNumber;
  int32_t Points = 0;
  int32_t GuildExp = 0;
  IntList RageCD;
  FloatList RageDamage;
  IntList AtkGrowth;
  int32_t RageSkill = 0;
  std::string LevelGraph;
  DESCRIBE(Name, LevelId, TeamDamageGear, TeamDamageReward, TeamDamageRewardNumber, Points, GuildExp, RageCD,
           RageDamage, AtkGrowth, RageSkill, LevelGraph)
};

// Nothing reads this table yet.
struct DRGuildLevelDamage : GameDataRowBase {
  int32_t Criteria = 0;
  IntMap Reward;
  DESCRIBE(Criteria, Reward)
};

// A made-up player of the embedded server.
struct DRMadeUpPlayer : GameDataRowBase {
  std::string Nick;
  int32_t HeadId = 0;
  int32_t Level = 0;
  float Diligence = 0;  // chance that he plays on a day
  DESCRIBE(Nick, HeadId, Level, Diligence)
};

// One who begins with the player's invitation code, and is met nowhere else: he has not reached his Level
// yet.
struct DRNewcomer : DRMadeUpPlayer {
  DESCRIBE_MORE(DRMadeUpPlayer)
};

// One who has played for long. The player meets him in guilds and rankings.
struct DRNeighbour : DRMadeUpPlayer {
  int32_t GuildId = 0;  // 0: looking for one; a guild's first row is its leader
  int32_t RoleId = 0;
  int32_t Atk = 0;
  int32_t Hp = 0;
  IntList Gear;
  IntList Relics;
  IntList Gems;
  DESCRIBE_MORE(DRMadeUpPlayer, GuildId, RoleId, Atk, Hp, Gear, Relics, Gems)
};

// A made-up guild. Motto and Board are text keys; the server sends them as if its leader had typed them.
struct DRNeighbourGuild : GameDataRowBase {
  std::string Nick;
  int32_t Emblem = 0;  // banner + 1000 * icon
  int32_t Level = 0;
  int32_t ApplyType = 0;  // Const::GuildApplyType
  int32_t LevelRequire = 0;
  std::string Motto;
  std::string Board;  // the notice for members
  DESCRIBE(Nick, Emblem, Level, ApplyType, LevelRequire, Motto, Board)
};
