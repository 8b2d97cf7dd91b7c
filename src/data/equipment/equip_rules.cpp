#include "data/equipment/equip_rules.h"

#include "framework/constants.h"
#include "tables/equipment_tables.h"
#include "util/goods.h"
#include "util/table.h"

using Utils::Table::Load;

namespace {

constexpr int kLongestQualityChain = 999;  // guards against a chain that loops

std::optional<IntMap> PriceOf(Row<DREquipUpgradeCfg> step, int32_t part) {
  const auto slot = Load<DREquipPart>(part);
  if (!step || !slot || step->UpDrawing == 0) return std::nullopt;
  return IntMap{{Const::GoldID, step->UpGold}, {slot->Drawing, step->UpDrawing}};
}

}  // namespace

std::optional<IntMap> EquipLevelUpPrice(const DREquipment& piece, int32_t level) {
  if (level >= piece.MaxLevel) return std::nullopt;
  return PriceOf(Load<DREquipUpgradeCfg>(level), piece.Part);
}

IntMap EquipLevelRefund(const DREquipment& piece, int32_t level) {
  IntMap refund;
  for (int32_t paid = 1; paid < level; ++paid)
    if (const auto price = PriceOf(Load<DREquipUpgradeCfg>(paid), piece.Part)) AddGoods(refund, *price);
  return refund;
}

LevelPlan PlanLevels(IntList levels, const StepPrice& price, const std::function<int64_t(int32_t)>& owned) {
  LevelPlan plan{.levels = std::move(levels)};
  for (;;) {
    std::optional<size_t> lowest;
    IntMap total;
    for (size_t i = 0; i < plan.levels.size(); ++i) {
      auto with_step = price(i, plan.levels[i]);
      if (!with_step || (lowest && plan.levels[*lowest] <= plan.levels[i])) continue;
      AddGoods(*with_step, plan.price);
      if (!std::ranges::all_of(*with_step, [&](auto& cost) { return owned(cost.first) >= cost.second; }))
        continue;
      lowest = i;
      total = *with_step;
    }
    if (!lowest) return plan;
    ++plan.levels[*lowest];
    ++plan.steps;
    plan.price = total;
  }
}

std::optional<IntMap> IntensifyPrice(int32_t part, int32_t slotLevel) {
  return PriceOf(Load<DREquipUpgradeCfg>(slotLevel + 1), part);
}

int32_t IntensifyValue(int32_t slotLevel) {
  int32_t value = 0;
  for (const auto& step : Utils::Table::LoadAll<DREquipUpgradeCfg>())
    if (step.EquipmentLevel <= slotLevel) value += step.UpValue;
  return value;
}

IntMap DecomposeYield::All() const {
  IntMap all = gained;
  AddGoods(all, returned);
  return all;
}

DecomposeYield DecomposeYieldOf(const DREquipment& piece, int32_t initialId, int32_t level) {
  const IntMap levels = EquipLevelRefund(piece, level);
  DecomposeYield raised{.returned = levels};
  auto step = Load<DREquipment>(initialId);
  for (int walked = 0; step && step->Id != piece.Id && walked < kLongestQualityChain; ++walked) {
    AddGoods(raised.returned, step->DamageReturn);
    AddGoods(raised.gained, step->DamageGet);
    step = Load<DREquipment>(step->UpQualityLevel);
  }
  // Also after an update that has taken the piece out of its old chain.
  const bool was_raised = step && step->Id == piece.Id;
  return was_raised ? raised : DecomposeYield{.gained = piece.DamageGet, .returned = levels};
}
