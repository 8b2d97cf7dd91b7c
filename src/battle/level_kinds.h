#pragma once
// What sets a type of level apart in battle: one row for each. The server's row is in calls/levels/runs.cpp.
//
// A new type of level does not compile until every `switch` over LevelType that has no default knows it.
#include "battle/game_mode.h"
#include "framework/enumerations/functions.h"
#include "framework/enumerations/levels.h"

struct LevelKind {
  enum class Settlement { Level, Challenge, Activity };  // see BattleSettlement

  GameMode mode;
  FightLevUpType level_up;
  Settlement settlement;
  // The function of the game that gives double speed, and else the toast that says how to earn it. Where both
  // are missing, only a month card gives it.
  Const::TableDefine::Function speed;
  const char* speed_locked;
};

// Throws for a number that is no type.
LevelKind KindOf(Const::TableDefine::Level::LevelType type);
