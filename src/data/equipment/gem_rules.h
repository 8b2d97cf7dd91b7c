#pragma once
// Which gems a merge uses up. The merge screen, its red dot and the embedded server all use this.
#include <functional>

#include "engine/core/ordered_map.h"

struct DRItem;
namespace proto::inventory {
class InventoryGemInfo;
}

bool IsGem(const DRItem& item);
int32_t GemKindOf(const DRItem& gem);  // the type of its skill; a part holds one gem of each kind
bool IsBetterGem(const DRItem& gem, const DRItem& inlaid);  // of two of one kind

// How many gems of a type (DRItem::GemType) one merge takes; 0: they cannot be merged.
int32_t GemsPerMerge(int32_t gemType);

// The copies of a gem that may be used up: one is held back while it is locked, another while it is inlaid.
int64_t FreeGemCount(const proto::inventory::InventoryGemInfo& marks, int32_t gemId, int64_t held);

// Gem → copies that merging everything takes, best gems first. What does not fill a merge is left over from
// the end of that order. `held` returns the player's count of an item.
IntMap GemMergeMaterials(const proto::inventory::InventoryGemInfo& marks,
                         const std::function<int64_t(int32_t id)>& held);
