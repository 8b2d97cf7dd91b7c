/*
 * Decides which pieces and item units are offered for a merge and what a tap does to the slots.
 * The ordinary merge keeps its slots in the global Synthesis, with the main piece in the first
 * one, and reads them afresh on each call. FastMergeSelection keeps slots of its own, sized once
 * from the steps of the main piece. In both, StateOf decides whether a candidate can be taken, and
 * Toggle relies on it before it fills a slot.
 */
#include "data/equipment/merge_selection.h"

#include "data/equipment/equipment.h"
#include "data/player/wallet.h"
#include "inventory.pb.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/item_tables.h"
#include "util/contains.h"

using Const::TableDefine::ItemType;

namespace {

// A material item without a part serves every part.
bool ServesPart(const DRItem& item, int32_t part) {
  return item.Part == 0 || part == MergeSelection::kAllParts || item.Part == part;
}

std::vector<SynModel> MaterialUnits(int32_t part) {
  std::vector<SynModel> units;
  for (const ItemModel& item : Global<Wallet>().ItemList()) {
    if (ItemType(item.Table->Type) != ItemType::EquipSyntheticProps || !ServesPart(*item.Table, part))
      continue;
    // A stack of 3 gives three entries with the indexes 0, 1 and 2, so that its units can be told
    // apart.
    for (int32_t unit = 0; unit < item.Count; ++unit) units.push_back({.item = item.Table, .index = unit});
  }
  return units;
}

// Pieces that have no merge result are left out altogether, so they are not offered as materials
// either.
std::vector<EquipPtr> MergeablePieces(int32_t part) {
  auto pieces = Global<Equipment>().Equips.Where([&](const EquipModel& piece) {
    return piece.Table->CompositeResults != 0 &&
           (part == MergeSelection::kAllParts || piece.Table->Part == part);
  });
  SortBestFirst(pieces);
  return pieces;
}

// `main` must hold an accessory or an equipment piece. StateOf keeps to this by locking items as
// long as there is no main piece.
bool IsMaterialFor(const SynModel& main, const SynModel& other) {
  if (main.accessory)
    return other.accessory && IsMergeMaterial(*main.accessory->Table, *other.accessory->Table);
  const DREquipment& row = *main.equip->Table;
  if (other.item) return other.item->Id == MergeRuleOf(row).item && ServesPart(*other.item, row.Part);
  return other.equip && IsMergeMaterial(row, *other.equip->Table);
}

// Fitting items, fitting pieces, then all the rest in its order. Where copies are merged, they come before
// the items that can stand in for them.
void MoveMaterialsToFront(std::vector<SynModel>& candidates) {
  const auto main = MergeSelection::Main();
  if (!main) return;
  const bool copies = MergeSelection::Rule().same;
  // The keys sort as (false, false) for fitting items, (false, true) for fitting pieces and (true,
  // false) for the rest. Where copies are merged, a fitting item gets the key of the rest and so
  // stays behind the pieces, where EquipCandidates has put it.
  Utils::Collections::StableSort(candidates, [&](const SynModel& one) {
    const bool first = IsMaterialFor(*main, one) && !(copies && one.item);
    return std::pair(!first, first && !one.item);
  });
}

}  // namespace

namespace MergeSelection {

// Returns a copy, which later changes in Synthesis do not touch; Toggle depends on that.
MergeSlots Slots() {
  const auto& slots = *Global<Synthesis>().CurSynEquip;
  return {slots.begin(), slots.end()};
}

std::optional<SynModel> Main() { return Global<Synthesis>().CurSynEquip->front(); }

MergeRule Rule() {
  const auto main = Main();
  if (!main) return {};
  return main->equip ? MergeRuleOf(*main->equip->Table) : MergeRuleOf(*main->accessory->Table);
}

// The main piece counts too: a rule with 2 materials needs 3 here. Without the test for a count
// above 0, a main piece that has no rule would pass as complete on its own, as 1 == 0 + 1.
bool IsComplete() { return Rule().count > 0 && Global<Synthesis>().CurSynEquipNull() == Rule().count + 1; }

// Follows the order of the slots, so the main piece comes first.
StringList Uids() {
  StringList uids;
  for (const auto& slot : Slots()) {
    if (!slot) continue;
    if (slot->item) uids.push_back(std::to_string(slot->item->Id));
    if (slot->equip) uids.push_back(slot->equip->uid);
    if (slot->accessory) uids.push_back(slot->accessory->uid);
  }
  return uids;
}

std::vector<SynModel> EquipCandidates(int32_t part) {
  std::vector<SynModel> candidates;
  for (const EquipPtr& piece : MergeablePieces(part)) candidates.push_back({.equip = piece});
  std::ranges::copy(MaterialUnits(part), std::back_inserter(candidates));
  MoveMaterialsToFront(candidates);
  return candidates;
}

std::vector<SynModel> AccessoryCandidates() {
  auto pieces = Global<Equipment>().Accessories.Where(
      [](const AccessoryModel& piece) { return piece.Table->CompositeResults != 0; });
  SortBestFirst(pieces);
  std::vector<SynModel> candidates;
  for (const AccessoryPtr& piece : pieces) candidates.push_back({.accessory = piece});
  MoveMaterialsToFront(candidates);
  return candidates;
}

// Picked is tested first, since a candidate in a slot may also fit as a material. Without a main
// piece, any piece can become it, but an item cannot.
PickState StateOf(const SynModel& candidate) {
  if (Global<Synthesis>().FindCurSynList(candidate)) return PickState::Picked;
  const auto main = Main();
  const bool usable = main ? IsMaterialFor(*main, candidate) : !candidate.item;
  return usable ? PickState::Free : PickState::Locked;
}

bool Toggle(const SynModel& candidate) {
  auto& synthesis = Global<Synthesis>();
  const MergeSlots slots = Slots();
  const auto held = std::find(slots.begin(), slots.end(), candidate);
  if (held == slots.begin()) {
    synthesis.ClearCurSynEquip();
  } else if (held != slots.end()) {
    synthesis.EmptySlot(size_t(held - slots.begin()));
  } else {
    // A full selection refuses even a fitting material; one has to be taken out first.
    if (StateOf(candidate) == PickState::Locked || IsComplete()) return false;
    synthesis.AddCurSynList(candidate);
    // `slots` was copied before the candidate was added, so an empty front means that this
    // candidate has just become the main piece.
    if (!slots.front()) synthesis.SetEquipThirdRoot(candidate.equip);
  }
  return true;
}

}  // namespace MergeSelection

// Skips the main piece, which is not used up as a material. The slots must not be empty.
bool HasSpecialMaterial(const MergeSlots& slots) {
  return std::any_of(slots.begin() + 1, slots.end(),
                     [](auto& slot) { return slot && slot->equip && slot->equip->Table->Special; });
}

// The first slot must hold equipment. With a main piece at level 12, a copy at level 20 and
// another kind of piece at level 30, the result has level 20.
EquipModel MergeResult(const MergeSlots& slots, const DREquipment& row) {
  const EquipModel& main = *slots.front()->equip;
  int32_t level = main.Level;
  for (const auto& slot : slots)
    if (slot && slot->equip && slot->equip->Table == main.Table) level = std::max(level, slot->equip->Level);
  return EquipModel(row, level);
}

// Adds up the materials of all steps: two steps of 2 materials each give 5 slots with the main
// piece. Too many materials set reqCount to 0, which leaves just the main piece's slot, so nothing
// can be added and IsComplete stays false. `main` is moved into its slot last because the lines
// before still read it.
FastMergeSelection::FastMergeSelection(EquipPtr main) : steps_(FastMergeSteps(*main->Table)) {
  for (const DREquipment* step : steps_) {
    const MergeRule rule = MergeRuleOf(*step);
    reqCount += rule.count;
    if (rule.same) sameId = step->Id;
  }
  if (reqCount > kMostMaterials) {
    LogError("the fast merge of " + std::to_string(main->Table->Id) + " takes too many materials");
    reqCount = 0;
  }
  synList.resize(size_t(reqCount) + 1);
  synList.front() = SynModel{.equip = std::move(main)};
}

std::vector<SynModel> FastMergeSelection::Candidates() const {
  const SynModel& main = *synList.front();
  std::vector<SynModel> candidates{main};
  if (steps_.empty()) return candidates;
  const MergeRule first = MergeRuleOf(*steps_.front());
  const int32_t part = main.equip->Table->Part;
  for (const SynModel& unit : MaterialUnits(part))
    if (!first.same && unit.item->Id == first.item) candidates.push_back(unit);
  for (const EquipPtr& piece : MergeablePieces(part)) {
    const bool fits =
        std::ranges::any_of(steps_, [&](auto* step) { return IsMergeMaterial(*step, *piece->Table); });
    // The main piece already heads the list and may fit its own step, so it is skipped by uid.
    if (fits && piece->uid != main.equip->uid) candidates.push_back({.equip = piece});
  }
  return candidates;
}

int32_t FastMergeSelection::FreeSlots() const {
  return int32_t(std::ranges::count_if(synList, [](auto& slot) { return !slot; }));
}

bool FastMergeSelection::IsRequiredPiece(const std::optional<SynModel>& entry) const {
  return entry && entry->equip && entry->equip->Table->Id == sameId;
}

// The required piece is taken exactly once, and the last free slot waits for it.
PickState FastMergeSelection::StateOf(const SynModel& candidate) const {
  if (Contains(synList, candidate)) return PickState::Picked;
  bool locked = FreeSlots() == 0;
  if (sameId > 0 && reqCount != 1) {
    const bool placed =
        std::any_of(synList.begin() + 1, synList.end(), [this](auto& slot) { return IsRequiredPiece(slot); });
    // With 4 materials, once three others are placed, the last slot is open to the required piece
    // alone. When that piece is placed, further copies of it are locked and other pieces may fill
    // what is left.
    locked |= IsRequiredPiece(candidate) ? placed : !placed && FreeSlots() == 1;
  }
  return locked ? PickState::Locked : PickState::Free;
}

bool FastMergeSelection::Toggle(const SynModel& material) {
  // The search starts behind the main piece, so a tap on that one removes nothing: StateOf reports
  // it as Picked and the call returns false.
  const auto held = std::find(synList.begin() + 1, synList.end(), material);
  if (held != synList.end()) {
    held->reset();
    return true;
  }
  // Free also means that a slot is empty, so the search below always finds one to write to.
  if (StateOf(material) != PickState::Free) return false;
  *std::find(synList.begin(), synList.end(), std::nullopt) = material;
  return true;
}

// Pieces are sent by uid, while item units are added up per table id: two units of item 501 become
// the entry "501" with the value 2. Empty slots are skipped, so check IsComplete before sending.
proto::inventory::MergeExArg FastMergeSelection::Request() const {
  proto::inventory::MergeExArg request;
  request.set_base(synList.front()->equip->uid);
  for (const auto& slot : std::span(synList).subspan(1)) {
    if (slot && slot->equip) request.add_materials(slot->equip->uid);
    if (slot && slot->item) ++(*request.mutable_common_materials())[std::to_string(slot->item->Id)];
  }
  return request;
}
