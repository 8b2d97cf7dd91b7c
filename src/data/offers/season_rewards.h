#pragma once
// What the season pass holds ready for the player.
#include "engine/core/ordered_map.h"

// The ids of the SeasonReward rows that can be claimed now, once for each tier.
IntList GetSeasonReceiveList();
