#pragma once
// Rows of the wave tables.
#include "tables/game_data_row_base.h"
#include "tables/parts.h"

// A group of normal enemies, from NormalEnemyGroup.
struct SpawnEntry {
  int32_t Enemy = 0;
  int32_t Interval = 0;      // ms between two batches
  int32_t Amount = 0;        // of one batch
  int32_t Batches = 0;       // 0: until the wave ends, bounded by EnemyMax
  int32_t From = 0, To = 0;  // SpawnDirection
  int32_t Formation = 0;     // EnemiesSpawn::QueueMode
  float Param1 = 0, Param2 = 0;
  float Weight = 0;
  static constexpr PartForm kForm{.brackets = true, .least = 6, .tail = 9};
  DESCRIBE(Enemy, Interval, Amount, Batches, From, To, Formation, Param1, Param2, Weight)
};
struct EliteEntry {
  int32_t Enemy = 0, Amount = 0;
  int32_t From = 0;       // SpawnDirection
  int32_t Turntable = 0;  // 1: opens a turntable when it dies
  static constexpr PartForm kForm{.brackets = true, .least = 3};
  DESCRIBE(Enemy, Amount, From, Turntable)
};
struct BossEntry {
  int32_t Enemy = 0, Amount = 0;
  int32_t Turntable = 0;
  static constexpr PartForm kForm{.brackets = true, .least = 2};
  DESCRIBE(Enemy, Amount, Turntable)
};
// Something that appears on the field from time to time: a drop (NatureDrops) or a level event (EventDrops).
struct FieldDrop {
  float Nearest = 0, Farthest = 0;  // from the wall; on other maps from the hero
  int32_t Interval = 0;             // ms
  int32_t Most = 0;                 // 0: without end
  int32_t Id = 0;
  int32_t Shared = 0;  // not 0: counts with all others of the kind
  static constexpr PartForm kForm{.brackets = true};
  DESCRIBE(Nearest, Farthest, Interval, Most, Id, Shared)
};

struct DRWaves : GameDataRowBase {
  float AtkGrow = 0;            // factor
  float HpGrow = 0;             // factor
  float SpeedGrow = 0;          // factor
  float RadiusMin = 0;          // unused
  float RadiusMax = 0;          // unused
  float SpawnParam = 0;         // unused
  FloatList TrapRefresh;        // {first, second} distance of traps; none: near the hero
  int32_t EnemyMax = 0;         // alive at once
  FloatList DelaySpawn;         // seconds by which each of NormalEnemyGroup comes later
  StringList NormalEnemyGroup;  // see SpawnEntry
  StringList EliteEnemyGroup;   // see EliteEntry
  StringList BOSSGroup;         // see BossEntry; one of them comes
  StringList BOSSGroup2;        // see BossEntry; all come
  std::string BattleWalls;      // fence around a boss fight; empty: none
  IntList NormalEnemyDrops;     // Drop rows added to those of each enemy
  IntList EliteEnemyDrops;
  IntList BOSSDrops;
  StringList NatureDrops;   // see FieldDrop
  StringList EventDrops;    // see FieldDrop
  StringList ParkourDrops;  // (id,id,...) of which one is picked; two entries: one on each side
  float ParkourSpeed = 0;   // factor on the hero's way forward
  IntList SkillAtkTimes;    // {from, below} hit points of breakable chests
  int32_t EventAlerts = 0;  // TableDefine::EventAlerts
  float FarCam = 0;         // unused
  int32_t SkillAid = 0;     // Skill row of a hero who offers help; 0: none
  IntList SkillAidGear;     // skills that come with him
  int32_t TotalExp = 0;     // shared out over the wave's normal enemies
  DESCRIBE(AtkGrow, HpGrow, SpeedGrow, RadiusMin, RadiusMax, SpawnParam, TrapRefresh, EnemyMax, DelaySpawn,
           NormalEnemyGroup, EliteEnemyGroup, BOSSGroup, BOSSGroup2, BattleWalls, NormalEnemyDrops,
           EliteEnemyDrops, BOSSDrops, NatureDrops, EventDrops, ParkourDrops, ParkourSpeed, SkillAtkTimes,
           EventAlerts, FarCam, SkillAid, SkillAidGear, TotalExp)
};
