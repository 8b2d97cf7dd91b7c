#pragma once
// Unused: nothing in the game lends equipment.
// Chooses a piece of equipment that a battle may lend to the player for trying out.
#include "engine/core/ordered_map.h"

// A random one of `veterans` for a player whose best time is eight minutes or more, else of `beginners`,
// leaving out groups of which he owns a purple or better piece. 0 when there is none, and before his first
// battle.
int32_t GetTryEquipWeapon(const IntList& veterans, const IntList& beginners);
