#pragma once
// Base of all rows of the configuration tables. A row class describes its columns in the order of the file,
// the id apart; the table "Level" has rows of the class DRLevel.
#include <cstdint>
#include <string>

#include "engine/core/describe.h"
#include "engine/core/ordered_map.h"

struct GameDataRowBase {
  int32_t Id = 0;
};
