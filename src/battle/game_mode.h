#pragma once
// The kinds of battle. The level's type decides them when the battle is set up.

enum class GameMode { Normal, Parkour, RotaryCutter, Trial, Guild, Gold, Tower, Ruins };

// How the hero gains levels: by experience, or by picking up level-up items.
enum class FightLevUpType { None, Exp, Pick };

// The shape of the field, from Level.MapType. It decides where drops and traps are placed.
enum class MapType { Unkonw = -1, Normal, Vertical, Rect };
