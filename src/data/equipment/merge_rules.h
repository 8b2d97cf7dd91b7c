#pragma once
// What a merge takes: a main piece plus either copies of it or any related pieces of a given quality level.
// The synthesis screens, the red dots and the embedded server all use these rules.
#include <map>
#include <vector>

#include "engine/core/ordered_map.h"

struct DRAccessory;
struct DRChip;
struct DREquipment;
struct DRPet;

struct MergeRule {
  int32_t count = 0;         // materials besides the main piece; 0: there is no rule
  bool same = false;         // they are copies of the main piece
  int32_t qualityLevel = 0;  // otherwise they have this quality level
  int32_t item = 0;          // may stand in for a material; 0: nothing can

  // From a composite row's two lists; the first that is filled applies.
  static MergeRule From(const IntList& sameList, const IntList& anyList = {});
};

MergeRule MergeRuleOf(const DREquipment& main);
MergeRule MergeRuleOf(const DRAccessory& main);
MergeRule MergeRuleOf(const DRChip& main);
MergeRule MergeRuleOf(const DRPet& main);

bool IsMergeMaterial(const DREquipment& main, const DREquipment& other);  // related: of the same part
bool IsMergeMaterial(const DRAccessory& main, const DRAccessory& other);  // of the same group
bool IsMergeMaterial(const DRChip& main, const DRChip& other);            // copies only
bool IsMergeMaterial(const DRPet& main, const DRPet& other);              // of the same type

// The rows that a fast merge passes through, the main piece's first; each needs its own materials. Empty when
// the piece has no fast merge.
std::vector<const DREquipment*> FastMergeSteps(const DREquipment& main);

// One-key merges take only copies of white, green and blue pieces.
inline bool MergesAutomatically(int32_t quality) { return quality >= 1 && quality <= 3; }

// Whether such a merge is possible among `rows`, one per owned piece. `materials` gives the number of
// materials for a quality.
template <class R, class Materials>
bool HasAutomaticMerge(const std::vector<const R*>& rows, Materials materials) {
  std::map<int32_t, int32_t> copies;
  for (const R* row : rows)
    if (MergesAutomatically(row->Quality) && ++copies[row->Id] > materials(row->Quality)) return true;
  return false;
}
int32_t EquipCopiesNeeded(int32_t quality);  // more than anybody owns when the table has no such rule

template <class Ptr>
auto RowsOf(const std::vector<Ptr>& pieces) {
  std::vector<decltype(pieces[0]->Table.Get())> rows;
  for (const Ptr& piece : pieces) rows.push_back(piece->Table.Get());
  return rows;
}

// Every piece that has enough materials later in the list, each followed by all of these materials. A listed
// piece starts no group of its own, but may be listed again as another piece's material.
template <class Ptr>
std::vector<Ptr> MergeGroups(const std::vector<Ptr>& pieces) {
  std::vector<Ptr> listed;
  for (auto main = pieces.begin(); main != pieces.end(); ++main) {
    const auto& row = *(*main)->Table;
    if (row.CompositeResults == 0 || std::ranges::count(listed, *main) > 0) continue;
    std::vector<Ptr> group{*main};
    for (auto other = main + 1; other != pieces.end(); ++other)
      if (IsMergeMaterial(row, *(*other)->Table)) group.push_back(*other);
    const int32_t needed = MergeRuleOf(row).count;
    if (needed > 0 && std::ssize(group) > needed) listed.insert(listed.end(), group.begin(), group.end());
  }
  return listed;
}
