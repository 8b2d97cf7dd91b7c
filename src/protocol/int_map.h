#pragma once
// Converts a message's map of numbers, such as item id → count, to the game's own map.
#include "engine/core/ordered_map.h"
#include "protocol/messages.h"

template <class Map>
IntMap ToIntMap(const Map& map) {  // by ascending key
  IntMap result;
  for (const auto& [key, value] : InOrder(map)) result.Append() = {key, value};
  return result;
}
