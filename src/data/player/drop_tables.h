#pragma once
// What a drop yields: items of enemies, boxes and boosters, drawn from the table of drops. A drop lists
// items, or other drops of which one is drawn in turn, or is filled by rule (data/shop/draw_pools.h).
#include "tables/parts.h"
#include "util/random.h"

std::vector<ItemCount> ProcessDropData(int32_t drop, engine::Random& from = Utils::Fight());
std::vector<ItemCount> ProcessDropList(const IntList& drops, engine::Random& from = Utils::Fight());

// ---- Unused: nothing in the game calls this

// One item that the sure prize of a box may be; 0: none.
int32_t AnalysisGuarantee(int32_t drop);
