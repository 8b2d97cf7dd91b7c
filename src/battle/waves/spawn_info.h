#pragma once
// The order for one enemy. The spawner queues it, the enemy keeps a copy, and the fight save stores it.
#include "engine/core/math.h"
#include "engine/core/ordered_map.h"
#include "framework/enumerations/battle.h"

struct SaveSpawnInfo;

enum class SpawnDirection { Random, Up, Down, Left, Right, LeftUp, RightUp, LeftDown, RightDown, HeroAround };

// The formation in which a batch arrives.
enum class QueueMode { None, LongStrip, Rectangle, Surround, Vertical };

struct SpawnInfo {
  int32_t waveId = 0;
  int32_t wave_count = 0;  // normal enemies planned for the wave
  Const::TableDefine::ActorType type = Const::TableDefine::ActorType::EnemyNormal;
  int32_t ID = 0;           // row of the table Enemy
  int32_t RandomIndex = 0;  // which entry of Waves.BOSSGroup; -1: none
  SpawnDirection startDir = SpawnDirection::Random;
  SpawnDirection targetDir = SpawnDirection::Random;
  IntList Drops{};
  int32_t Param = 0;
  QueueMode queueModel = QueueMode::None;
  engine::Vec2 QueuePosition{};  // its place in the formation
  engine::Vec2 CircleCenterPosition{};
  float beside = 0;  // how far from the middle a boss comes down, who does not come alone
  float exp = 0;
  int32_t turn_table = 0;  // 1: its death opens a turntable
  bool respawn = false;    // it appears at `pos` with `hp` hit points and `shield` charges
  engine::Vec2 pos{};
  int64_t hp = 0;  // 0: all that it can have
  int32_t shield = 0;
  TextMap Lasting{};  // what it and its skills have kept
};

SaveSpawnInfo ToSave(const SpawnInfo& info);
SpawnInfo FromSave(const SaveSpawnInfo& saved);
