#pragma once
// Base of all rows of the configuration tables. The table "Level" has rows of the class DRLevel, whose
// columns are what the class describes, in the order of the file, after the id.
//
// How to read the row classes:
//   Name, Desc, Title and the like are keys of texts; Icon, Picture, Model, EffectRes and the like name
//   assets. A column called like a table, or like a member of its rows, holds their ids. 0 means none. An
//   IntMap is item id → count when nothing else is said. {a, b} tells the places of a list, a → b the two
//   sides of a map. "unused" columns are in the files, but nothing reads them.
#include <cstdint>
#include <string>

#include "engine/core/describe.h"
#include "engine/core/ordered_map.h"

struct GameDataRowBase {
  int32_t Id = 0;
};
