#pragma once
// What walls and wall lords cost and give, from the tables alone. Screens and the embedded server both use
// these. A price is empty at the top level.
#include <optional>

#include "engine/core/ordered_map.h"
#include "util/table.h"

struct DRCityLord;
struct DRWallLevel;
struct DRWallSkill;

// All wall skins share the level rows. The last row when an update took later ones.
Row<DRWallLevel> WallLevelRow(int32_t level);
IntMap WallSkillsAt(int32_t level);  // unlocked skill → the number of levels that name it
std::optional<IntMap> WallLevelUpPrice(int32_t level);
std::optional<IntMap> WallSkillUpPrice(const DRWallSkill& skill, int32_t level);

Row<DRCityLord> DefaultWallLord();  // stands on the wall until the player fields one
std::optional<IntMap> LordClassPrice(const DRCityLord& lord, int32_t classLevel);  // level 1 activates him
IntList LordSkills(const DRCityLord& lord, int32_t classLevel);  // DRSkillValue ids of all levels up to this
