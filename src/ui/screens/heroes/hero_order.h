#pragma once
// Which heroes the Heroes tab lists on each of its tabs, and in which order.
#include "util/table.h"

struct DRRole;

enum class HeroListMode { Default, Battle, Stop };  // all heroes; who fights; who is set aside

std::vector<Row<DRRole>> ListedHeroes(HeroListMode mode);
