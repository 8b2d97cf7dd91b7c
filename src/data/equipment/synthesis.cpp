/*
 * Answers whether a merge is possible, keeps the slots of the synthesis screen and sends the merge
 * requests. A slot is written first and its event raised afterwards, so that listeners find the
 * new state. The manual equipment merge stores what came back in GameData::EquipReturnItem, while
 * StartSynEquip and RpcFastSyn leave the answer to their callers. The automatic merges repeat
 * StartSynEquip and judge after each round by the player's current lists whether to go on.
 */
#include "data/equipment/synthesis.h"

#include "data/core/ask_into.h"
#include "data/equipment/equipment.h"
#include "data/equipment/merge_rules.h"
#include "data/player/game_session.h"
#include "data/player/red_dots.h"
#include "engine/core/text.h"
#include "inventory.pb.h"
#include "platform/analytics_payloads.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"

using proto::inventory::InventoryEquip;
using proto::inventory::RetOnekeyMergeEquip;

namespace {

// Failed attempts count as well, which bounds the loop when the server keeps failing.
constexpr int kAutoMergeAttempts = 4;
constexpr double kAutoMergePatience = 30;  // seconds; without a line, one attempt takes longer
constexpr int32_t kUsualMaterials = 2;

GameData& Game() { return *Global<GameSession>().gameData; }

void AnnounceMerge() { ShuShuEvent::SetEquipEventType(ShuShuEvent::EquipUpdateType::Compose); }

// A rule without a positive count falls back to two materials, so the result is at least 1.
int32_t AccessoryCopiesNeeded(int32_t quality) {
  const auto row = Utils::Table::Load<DRAccessoryComposite>(quality);
  const MergeRule rule = row ? MergeRule::From(row->SameAccessory, row->AnyAccessory) : MergeRule();
  return rule.count > 0 ? rule.count : kUsualMaterials;
}

// The view points into the model and is valid only while the piece lives. Null gives an empty
// view, so two missing pieces compare as equal.
std::string_view UidOf(const std::shared_ptr<PieceModel>& piece) {
  return piece ? piece->uid : std::string_view();
}

}  // namespace

bool SynModel::operator==(const SynModel& other) const {
  // The cell matters only for items: the same material from cells 3 and 4 makes two different
  // entries, so two units of it can fill two slots.
  return UidOf(equip) == UidOf(other.equip) && UidOf(accessory) == UidOf(other.accessory) &&
         item == other.item && (!item || index == other.index);
}

template <class Amounts>
void AddReturnedItems(IntMap& to, const Amounts& changeWallets) {
  // A protobuf map has no fixed order of its own.
  for (const auto& [key, amount] : InOrder(changeWallets)) {
    int32_t id = 0;
    // The upper bound is checked before the amount is narrowed to 32 bits. Zero and negative
    // amounts are skipped without a log line.
    if (!engine::Parse(key, id) || amount > INT32_MAX)
      LogError("returned item " + key + " cannot be read");
    else if (amount > 0)
      to.Add(id, int32_t(amount));
  }
}
// The template's body is visible only in this file, so a map of another type needs its own
// instantiation here.
template void AddReturnedItems(IntMap&, const google::protobuf::Map<std::string, int64_t>&);

bool Synthesis::IsSynEquip(bool isequip) const {
  const auto& owned = Global<Equipment>();
  return isequip ? HasAutomaticMerge(RowsOf(owned.EquipList()), EquipCopiesNeeded)
                 : HasAutomaticMerge(RowsOf(owned.AccessoryList()), AccessoryCopiesNeeded);
}

std::vector<AccessoryPtr> Synthesis::InspectAccessory() const {
  return MergeGroups(Global<Equipment>().AccessoryList());
}

void Synthesis::AddCurSynList(const SynModel& entry) {
  auto& slots = *CurSynEquip;
  // A gap is filled first: with slots 0 and 2 taken, the entry goes into slot 1. When all three
  // are taken, nothing changes and no event is raised.
  const auto empty = std::ranges::find_if(slots, [](auto& slot) { return !slot; });
  if (empty == slots.end()) return;
  // Only one kind is copied into the slot, a piece before an item and an item before an accessory.
  // An item whose index is -1 is not accepted.
  if (entry.equip) {
    *empty = SynModel{.equip = entry.equip};
  } else if (entry.item && entry.index != -1) {
    *empty = SynModel{.item = entry.item, .index = entry.index};
  } else {  // the screen of the accessories lights its lines itself
    if (entry.accessory) *empty = SynModel{.accessory = entry.accessory};
    return;
  }
  SetSynLine.Raise(int32_t(empty - slots.begin()), true);
}

void Synthesis::DelCurSynList(const EquipPtr& model, Row<DRItem> table) {
  auto& slots = *CurSynEquip;
  const auto holder = std::ranges::find_if(slots, [&](auto& slot) {
    return slot && ((model && UidOf(slot->equip) == model->uid) || (table && slot->item == table));
  });
  if (holder != slots.end()) EmptySlot(size_t(holder - slots.begin()));
}

// The later slots do not move up, so slot 0 can be empty while others are filled. A slot number
// above 2 makes at() throw.
void Synthesis::EmptySlot(size_t slot) {
  CurSynEquip->at(slot).reset();
  SetSynLine.Raise(int32_t(slot), false);
}

bool Synthesis::FindCurSynList(const SynModel& entry) const {
  // An empty optional equals no entry, so empty slots never match.
  return std::ranges::any_of(*CurSynEquip, [&](auto& slot) { return slot == entry; });
}

int32_t Synthesis::CurSynEquipNull() const {
  return int32_t(std::ranges::count_if(*CurSynEquip, [](auto& slot) { return slot.has_value(); }));
}

void Synthesis::ClearCurSynEquip() {
  CurSynEquip->fill(std::nullopt);
  ResetSynLine.Raise();
}

void Synthesis::SetEquipThirdRoot(const EquipPtr& equip) {
  // A rule with a count of 1 needs only the main slot and one more, so the third is hidden.
  // Without a piece nothing is raised and the screen stays as it is.
  if (equip) ControlEquipRoot.Raise(MergeRuleOf(*equip->Table).count != 1);
}

Task<Synthesis::Merged> Synthesis::RpcMergeEquip(StringList uids) {
  AnnounceMerge();
  const Merged merged =
      co_await AskShared<RetOnekeyMergeEquip>({"rpc_merge_equip", engine::WriteRecord(uids), true});
  // Returning before the clear keeps the items of the previous merge when this one fails.
  if (!merged) co_return nullptr;
  Game().EquipReturnItem.clear();
  AddReturnedItems(Game().EquipReturnItem, merged->change_wallets());
  UpdateRedHot(RedDotType::EquipSyn);
  co_return merged;
}

Task<Shared<const InventoryEquip>> Synthesis::RpcMergeAccessory(StringList uids) {
  AnnounceMerge();
  const auto merged =
      co_await AskShared<InventoryEquip>({"rpc_merge_accessory", engine::WriteRecord(uids), true});
  if (merged) UpdateRedHot(RedDotType::AccessorySyn);
  co_return merged;
}

Task<Synthesis::Merged> Synthesis::StartSynEquip(MergeKind kind) {
  AnnounceMerge();
  return AskShared<RetOnekeyMergeEquip>({"rpc_onekey_merge_equip", int32_t(kind), true});
}

// Only sends the request: the returned items and the red dot are left to the caller, unlike in
// RpcMergeEquip.
Task<Synthesis::Merged> Synthesis::RpcFastSyn(const proto::inventory::MergeExArg& arg) {
  return AskShared<RetOnekeyMergeEquip>({"rpc_merge_equip_ex", arg, true});
}

Task<IntList> Synthesis::AutoSynEquip() {
  return AutoSyn(
      MergeKind::Equip, [this] { return IsSynEquip(true); },
      [](const std::string& uid) { return Global<Equipment>().Equips.Find(uid) != nullptr; });
}

Task<IntList> Synthesis::AutoSynAccessory() {
  return AutoSyn(
      MergeKind::Accessory, [this] { return IsSynEquip(false); },
      [](const std::string& uid) { return Global<Equipment>().Accessories.Find(uid) != nullptr; });
}

Task<IntList> Synthesis::AutoSyn(MergeKind kind, std::function<bool()> canMerge,
                                 std::function<bool(const std::string&)> isOwned) {
  // A main piece keeps its uid, so one that is merged again counts only with its last result.
  StringIntMap results;
  // Cleared for accessories too, so that items from an earlier equipment merge do not show up with
  // this run.
  Game().EquipReturnItem.clear();
  Game().IsAutoSyn = true;
  try {
    const double latest = Now().real + kAutoMergePatience;
    // The deadline is tested only between attempts; a request already under way is not cut short.
    // canMerge runs anew each time, because every merge changes what is owned.
    for (int attempt = 0; attempt < kAutoMergeAttempts && Now().real < latest && canMerge(); ++attempt) {
      const Merged merged = co_await StartSynEquip(kind);
      // The attempt is used up all the same, since continue still runs the increment.
      if (!merged) continue;
      // If a piece becomes table id 101 in one round and 102 in the next, Set replaces the value
      // and only 102 is reported.
      for (const auto& piece : merged->equips()) results.Set(piece.uid(), piece.cid());
      if (kind == MergeKind::Equip) AddReturnedItems(Game().EquipReturnItem, merged->change_wallets());
    }
  } catch (const std::exception&) {
    // The flag has to be lowered on this path too, or it would stay raised after the exception has
    // left.
    Game().IsAutoSyn = false;
    throw;
  }
  Game().IsAutoSyn = false;
  IntList ids;
  // A result of one round can be used up as material in a later one; it is then no longer owned
  // and is left out.
  for (const auto& [uid, id] : results)
    if (isOwned(uid)) ids.push_back(id);
  co_return ids;
}
