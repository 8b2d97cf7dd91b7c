#pragma once
// Merging equipment and accessories: whether anything can be merged, the three slots that the synthesis
// screen fills, and the merge requests. What a merge takes is in merge_rules.h; what it gave back is in
// GameData::EquipReturnItem.
#include <array>
#include <functional>
#include <optional>

#include "data/core/global.h"
#include "data/equipment/piece_models.h"

struct DRItem;
namespace proto::inventory {
class MergeExArg;
class RetOnekeyMergeEquip;
}  // namespace proto::inventory

// What fills a merge slot: a piece, one unit of a material item, or an accessory.
struct SynModel {
  EquipPtr equip{};
  Row<DRItem> item{};
  int32_t index = -1;  // which of the screen's cells the unit of `item` came from
  AccessoryPtr accessory{};

  // Pieces are compared by uid, since a push replaces their models.
  bool operator==(const SynModel& other) const;
};

using MergeSlots = std::vector<std::optional<SynModel>>;  // the main piece first

// The payload of a one-key merge.
enum class MergeKind { Equip = 3, Accessory = 4, Chip = 6 };

class Synthesis : public Feature {
 public:
  using Merged = Shared<const proto::inventory::RetOnekeyMergeEquip>;

  // Whether a one-key merge of equipment, or else of accessories, is possible.
  bool IsSynEquip(bool isequip) const;
  std::vector<AccessoryPtr> InspectAccessory() const;  // the members of all groups that can be merged

  PerLogin<std::array<std::optional<SynModel>, 3>> CurSynEquip;  // slot 0 holds the main piece
  Event<int32_t, bool> SetSynLine;                               // a slot was filled or emptied
  Event<> ResetSynLine;                                          // all slots were emptied
  Event<bool> ControlEquipRoot;                                  // whether the third slot is shown

  void AddCurSynList(const SynModel& entry);                          // into the first empty slot, if any
  void DelCurSynList(const EquipPtr& model, Row<DRItem> table = {});  // unused: nothing calls this
  void EmptySlot(size_t slot);
  bool FindCurSynList(const SynModel& entry) const;
  int32_t CurSynEquipNull() const;  // the number of filled slots
  void ClearCurSynEquip();
  void SetEquipThirdRoot(const EquipPtr& equip);

  // The requests return null after a failure. The main piece comes first; a material item is named by its id.
  Task<Merged> RpcMergeEquip(StringList uids);
  Task<Shared<const proto::inventory::InventoryEquip>> RpcMergeAccessory(StringList uids);
  Task<Merged> StartSynEquip(MergeKind kind);
  Task<Merged> RpcFastSyn(const proto::inventory::MergeExArg& arg);

  // Repeat one-key merges, four at most, while something can be merged. Return the table ids of the results
  // still owned. The list events stay silent meanwhile; call Equipment::UpdateEquipAndAccList afterwards.
  Task<IntList> AutoSynEquip();
  Task<IntList> AutoSynAccessory();
  Task<IntList> AutoSyn(MergeKind kind, std::function<bool()> canMerge,
                        std::function<bool(const std::string& uid)> isOwned);
};

// Adds the positive amounts of an answer's "item id text → amount" map to `to`.
template <class Amounts>
void AddReturnedItems(IntMap& to, const Amounts& changeWallets);
