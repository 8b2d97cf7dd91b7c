/*
 * Works out which chips are worn, which could be put on and whether enough copies for a merge are
 * held, all from the list Chips. A worn chip blocks its whole Table->Group, and both lists of
 * wearable chips rest on that one rule. Merge questions go to the shared templates of
 * merge_rules.h.
 */
#include "data/equipment/hero_chips.h"

#include "data/core/ask_into.h"
#include "data/equipment/equipment.h"
#include "data/equipment/merge_rules.h"
#include "data/player/red_dots.h"
#include "inventory.pb.h"
#include "platform/analytics_payloads.h"
#include "tables/accessory_tables.h"

using proto::inventory::InventoryEquip;

engine::OrderedMap<int32_t, ChipPtr> HeroChips::GetAllChipEquipList() const {
  engine::OrderedMap<int32_t, ChipPtr> slots;
  // When two worn chips name the same slot, the one that comes first in Chips keeps it.
  for (const auto& chip : Chips.Where(&ChipModel::IsEquip))
    if (!slots.Has(chip->EquipIndex)) slots.Set(chip->EquipIndex, chip);
  return slots;
}

std::vector<ChipPtr> HeroChips::GetChipEquipList() const { return WearableChips(nullptr); }

std::vector<ChipPtr> HeroChips::GetChipReplaceList(const ChipModel& model) const {
  return WearableChips(&model);
}

// Two chips of one group are never worn together.
std::vector<ChipPtr> HeroChips::WearableChips(const ChipModel* leaving) const {
  // The groups of the worn chips, without that of `leaving`, which is told apart by its uid. The
  // result can therefore contain `leaving` itself and other chips of its group, unless a second
  // worn chip blocks that group. With null, every worn group is blocked, and so the worn chips are
  // left out too.
  std::set<int32_t> worn_groups;
  for (const auto& worn : Chips.Where(&ChipModel::IsEquip))
    if (!leaving || worn->uid != leaving->uid) worn_groups.insert(worn->Table->Group);
  return Chips.Where([&](const ChipModel& chip) { return !worn_groups.contains(chip.Table->Group); });
}

ChipPtr HeroChips::GetChip(int32_t id) const {
  return Chips.First([&](const ChipModel& chip) { return chip.Table->Id == id; });
}

// HasAutomaticMerge asks for more copies than this number, since the main piece is a copy as well:
// with 2 materials, the third chip of one id makes it true. A quality without a row or rule yields
// INT32_MAX, which no count can exceed, whereas 0 would let a single chip pass.
bool HeroChips::IsSynChip() const {
  return HasAutomaticMerge(RowsOf(Chips.List()), [](int32_t quality) {
    const auto row = Utils::Table::Load<DRChipComposite>(quality);
    const int32_t needed = row ? MergeRule::From(row->SameChip).count : 0;
    return needed > 0 ? needed : INT32_MAX;
  });
}

std::vector<ChipPtr> HeroChips::InspectChip() const { return MergeGroups(Chips.List()); }

Task<bool> HeroChips::RpcUseChip(StringIntMap slots) {
  const bool done =
      co_await AskDone({"rpc_use_chip", engine::WriteRecord(WithDisplacedPieces(slots, Chips)), true});
  if (!done) co_return false;
  UpdateRedHot(RedDotType::ChipInfo);
  UpdateRedHot(RedDotType::ChipEquipAndReplace);
  ChipListUpdate.Raise();
  co_return true;
}

Task<Shared<const InventoryEquip>> HeroChips::RpcMergeChip(StringList uids) {
  ShuShuEvent::SetEquipEventType(ShuShuEvent::EquipUpdateType::Compose);
  return AskShared<InventoryEquip>({"rpc_merge_chip", engine::WriteRecord(uids), true});
}

Task<Synthesis::Merged> HeroChips::StartSynChip() {
  return Global<Synthesis>().StartSynEquip(MergeKind::Chip);
}

Task<IntList> HeroChips::AutoSynChip() {
  return Global<Synthesis>().AutoSyn(
      MergeKind::Chip, [this] { return IsSynChip(); },
      [this](const std::string& uid) { return Chips.Find(uid) != nullptr; });
}
