// Rows of the wave tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRWaves : GameDataRowBase {
  float AtkGrow = 0;
  float HpGrow = 0;
  float SpeedGrow = 0;
  float RadiusMin = 0;
  float RadiusMax = 0;
  float SpawnParam = 0;
  FloatList TrapRefresh;
  int32_t EnemyMax = 0;
  FloatList DelaySpawn;
  StringList NormalEnemyGroup;
  StringList EliteEnemyGroup;
  StringList BOSSGroup;
  StringList BOSSGroup2;
  std::string BattleWalls;
  IntList NormalEnemyDrops;
  IntList EliteEnemyDrops;
  IntList BOSSDrops;
  StringList NatureDrops;
  StringList EventDrops;
  StringList ParkourDrops;
  float ParkourSpeed = 0;
  IntList SkillAtkTimes;
  int32_t EventAlerts = 0;
  float FarCam = 0;
  int32_t SkillAid = 0;
  IntList SkillAidGear;
  int32_t TotalExp = 0;
  DESCRIBE(AtkGrow, HpGrow, SpeedGrow, RadiusMin, RadiusMax, SpawnParam, TrapRefresh, EnemyMax, DelaySpawn,
           NormalEnemyGroup, EliteEnemyGroup, BOSSGroup, BOSSGroup2, BattleWalls, NormalEnemyDrops,
           EliteEnemyDrops, BOSSDrops, NatureDrops, EventDrops, ParkourDrops, ParkourSpeed, SkillAtkTimes,
           EventAlerts, FarCam, SkillAid, SkillAidGear, TotalExp)
};
