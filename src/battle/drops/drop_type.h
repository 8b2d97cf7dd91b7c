#pragma once
#include "engine/core/describe.h"

// Where a drop comes from. AutoSpawnNature drops count against the shared cap of the wave's timed drops.
ENUM(BattleDropType, Unkonw = -1, AutoSpawn, Enemy, Elite, Boss, Broken, AutoSpawnNature, Skill);
