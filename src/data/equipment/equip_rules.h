#pragma once
// What growing equipment costs and what taking it apart gives. The screens' previews and the embedded server
// both use these, so they cannot disagree. A price is empty at the top level.
#include <functional>
#include <optional>

#include "engine/core/ordered_map.h"

struct DREquipment;

std::optional<IntMap> EquipLevelUpPrice(const DREquipment& piece, int32_t level);
IntMap EquipLevelRefund(const DREquipment& piece, int32_t level);  // all that levels 2 to `level` have cost

// What one press of "level up" does when it goes on, lowest level first, as far as `owned` goods pay for it.
using StepPrice = std::function<std::optional<IntMap>(size_t index, int32_t level)>;
struct LevelPlan {
  IntList levels;  // afterwards
  IntMap price;
  int32_t steps = 0;
};
LevelPlan PlanLevels(IntList levels, const StepPrice& price, const std::function<int64_t(int32_t)>& owned);

// Slot levels belong to the body part, not to the piece worn there.
std::optional<IntMap> IntensifyPrice(int32_t part, int32_t slotLevel);
int32_t IntensifyValue(int32_t slotLevel);  // the attack that a slot of this level adds

// Slots 1 to 3 hold the accessories that add attack (type 0), slots 4 to 6 those that add hit points.
inline constexpr int32_t kAccessorySlots = 6;
inline int32_t AccessoryTypeOfSlot(int32_t slot) { return slot > kAccessorySlots / 2; }

struct DecomposeYield {
  IntMap gained;    // for the piece itself
  IntMap returned;  // for its levels, and for the quality steps it was raised through
  IntMap All() const;
};
// `initialId` is the piece's row before its first quality step, or 0.
DecomposeYield DecomposeYieldOf(const DREquipment& piece, int32_t initialId, int32_t level);
