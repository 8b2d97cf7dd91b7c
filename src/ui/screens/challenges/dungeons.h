#pragma once
// What differs between the daily dungeons: the function that opens each, and its names in analytics.
#include "data/levels/level_rules.h"
#include "framework/enumerations/functions.h"

struct Dungeon {
  LevelType type;
  Const::TableDefine::Function gate;
  const char *enter_event, *id_key, *name_key;
  const char* sweep_name;  // null: its sweeps are not reported
};

const Dungeon* DungeonOf(LevelType type);  // null for other level types
void ReportDungeonEntry(const Dungeon& dungeon, const DRLevel& level);
