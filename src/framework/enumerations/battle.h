#pragma once
// What numbers in the tables of a battle stand for: its actors, skills, pickups and events.

#include <cstdint>

#include "engine/core/describe.h"

namespace Const::TableDefine {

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

// What the turntable of a chest holds.
enum class MarqueeType { Gold = 0, Skill = 1, Diamond = 2 };

enum class TimeType { None = 0, Day = 1, Night = 2 };

// How a drop entry is rolled.
enum class DropType { MustFall = 1, RandomOne = 2, RandomAlone = 3, EndlessShopSoul = 4 };

enum class EventAlerts { None = 0, LargeWaves = 1, Boss = 2 };

}  // namespace Const::TableDefine

namespace Const::TableDefine::MoveLayer {

// Where an actor moves.
inline constexpr int32_t Floor = 0;
inline constexpr int32_t InAir = 1;
inline constexpr int32_t FloorAndInAir = 2;

}  // namespace Const::TableDefine::MoveLayer

namespace Const::TableDefine::Skill {

// The column SkillValue.Condition: who uses the row.
enum class ValueCondition { RunSkill = 1, HeroStudy = 2, Wall = 4 };

// Skill trigger conditions.
enum class Condition { None = 0, LoseHp = 1, KillActor = 2 };

// What a buff resistance reduces.
enum class BuffResistanceType { Damage = 0, Time = 1 };

}  // namespace Const::TableDefine::Skill
