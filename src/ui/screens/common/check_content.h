#pragma once
// The page that shows what a draw can give, in groups with their chances.
#include "data/shop/draw_pools.h"
#include "engine/core/ordered_map.h"

namespace Utils::UIParameter {

struct UICheckContent {
  engine::OrderedMap<int32_t, IntMap> equiplist;    // group key, usually a quality → goods
  FloatList probility;                              // of each group in that order, 0 to 1
  IntStringMap titleDic;                            // group key → text key; without one, the quality's name
  std::vector<DrawCardsDataTemNew> id_probility{};  // each reward with its weight, for UIProbabilityPreview
};

}  // namespace Utils::UIParameter

// Opens it for a row of Drop; nothing happens when there is no such row.
void OpenDrawContents(int32_t drop);
