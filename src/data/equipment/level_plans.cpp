/*
 * Collects the current levels of the worn-on pieces or of the body parts and lets PlanLevels work
 * out the plan from them, a price function and the item counts in the wallet. The price function
 * gets an index into the same list of levels, so the order of that list must match what the index
 * is used for.
 */
#include "data/equipment/level_plans.h"

#include "data/equipment/equip_slots.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "tables/equipment_tables.h"

namespace {

LevelPlan PlanFromWallet(IntList levels, const StepPrice& price) {
  return PlanLevels(std::move(levels), price,
                    [](int32_t item) { return Global<Wallet>().GetItemCount(item); });
}

}  // namespace

LevelPlan PlanPieceLevels(const std::vector<EquipPtr>& pieces) {
  IntList levels;
  for (const EquipPtr& piece : pieces) levels.push_back(piece->Level);
  return PlanFromWallet(std::move(levels), [&](size_t index, int32_t level) {
    return EquipLevelUpPrice(*pieces[index]->Table, level);
  });
}

LevelPlan PlanSlotLevels() {
  IntList levels;
  // Parts count from 1 but the list from 0, so index 0 holds part 1; the price function below adds
  // the 1 back.
  for (int32_t part = 1; part <= Const::MaxEquipAmount; ++part)
    levels.push_back(Global<EquipSlots>().GetSlotLevel(EquipSlots::EquipPart(part)));
  return PlanFromWallet(std::move(levels), [](size_t index, int32_t level) {
    return IntensifyPrice(int32_t(index) + 1, level);
  });
}
