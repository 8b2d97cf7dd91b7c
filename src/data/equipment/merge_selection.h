#pragma once
// How the player picks what to merge: which candidates are offered, and what a tap on one does to the slots.
// The merge screens only draw this. What a merge takes is in merge_rules.h.
#include "data/equipment/merge_rules.h"
#include "data/equipment/synthesis.h"
#include "util/collections.h"

enum class PickState { Free, Picked, Locked };

// Equipment or accessories by quality level, then by table id, both falling; equal ones keep their order.
template <class Ptr>
void SortBestFirst(std::vector<Ptr>& pieces) {
  Utils::Collections::StableSort(
      pieces, [](const Ptr& piece) { return std::pair(-piece->Table->QualityLevel, -piece->Table->Id); });
}

// The ordinary merge of equipment or accessories, in the three slots of Synthesis.
namespace MergeSelection {

inline constexpr int32_t kAllParts = -1;

MergeSlots Slots();
std::optional<SynModel> Main();
MergeRule Rule();  // of the main piece; empty without one
bool IsComplete();
StringList Uids();  // for the request; a material item is named by its id

// What can be merged or serve as material, each unit of an item on its own. The main piece's materials come
// first, and better pieces before worse ones.
std::vector<SynModel> EquipCandidates(int32_t part);
std::vector<SynModel> AccessoryCandidates();

PickState StateOf(const SynModel& candidate);
// A chosen material leaves its slot, the main piece clears all slots, and anything else that fits takes the
// first empty one. Returns whether the slots have changed.
bool Toggle(const SynModel& candidate);

}  // namespace MergeSelection

bool HasSpecialMaterial(const MergeSlots& slots);
// `row` at the highest level among the main piece and its copies.
EquipModel MergeResult(const MergeSlots& slots, const DREquipment& row);

// The merge over two quality levels at once, which takes the materials of both steps.
class FastMergeSelection {
 public:
  static constexpr int32_t kMostMaterials = 6;

  explicit FastMergeSelection(EquipPtr main);

  const MergeSlots& Slots() const { return synList; }
  std::vector<SynModel> Candidates() const;  // the main piece, the items, then the pieces
  PickState StateOf(const SynModel& candidate) const;
  bool Toggle(const SynModel& material);  // returns whether the slots have changed
  bool IsComplete() const { return reqCount > 0 && FreeSlots() == 0; }
  proto::inventory::MergeExArg Request() const;

  int32_t reqCount = 0;  // materials in all
  int32_t sameId = 0;    // one of them must be this very piece; 0: none must

 private:
  int32_t FreeSlots() const;
  bool IsRequiredPiece(const std::optional<SynModel>& entry) const;

  std::vector<const DREquipment*> steps_;
  MergeSlots synList;
};
