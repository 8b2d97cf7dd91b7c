#pragma once

// Where a drop comes from. AutoSpawnNature drops count against the shared cap of the wave's timed drops.
enum class BattleDropType { Unkonw = -1, AutoSpawn, Enemy, Elite, Boss, Broken, AutoSpawnNature, Skill };
