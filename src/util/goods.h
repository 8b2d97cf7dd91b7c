#pragma once
// Prices and rewards are maps of item id → count.
#include "engine/core/ordered_map.h"

// Adds `more` to `to`. The counts saturate.
inline void AddGoods(IntMap& to, const IntMap& more) {
  for (auto& [id, count] : more) to[id] = int32_t(std::min<int64_t>(int64_t(to[id]) + count, INT32_MAX));
}
