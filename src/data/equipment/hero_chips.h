#pragma once
// The chips that the hero wears in numbered slots; not the chips of war machines. The server stores and
// pushes them together with the equipment. The table FunctionCfg keeps the function closed, so no screen puts
// one on.
#include "data/core/held_pieces.h"
#include "data/equipment/synthesis.h"

class HeroChips : public Feature {
 public:
  HeldPieces<ChipModel> Chips;
  Event<> ChipListUpdate;

  engine::OrderedMap<int32_t, ChipPtr> GetAllChipEquipList() const;       // by slot
  std::vector<ChipPtr> GetChipEquipList() const;                          // may fill a free slot
  std::vector<ChipPtr> GetChipReplaceList(const ChipModel& model) const;  // may replace it
  bool IsSynChip() const;                    // whether a one-key merge is possible
  std::vector<ChipPtr> InspectChip() const;  // the members of all groups that can be merged

  // ---- Unused: nothing in the game calls these
  ChipPtr GetChip(int32_t id) const;  // by table id; may be null
  // As for accessories; false or null after a failure.
  Task<bool> RpcUseChip(StringIntMap slots);
  Task<Shared<const proto::inventory::InventoryEquip>> RpcMergeChip(StringList uids);
  Task<Synthesis::Merged> StartSynChip();
  Task<IntList> AutoSynChip();

 private:
  std::vector<ChipPtr> WearableChips(const ChipModel* leaving) const;
};
