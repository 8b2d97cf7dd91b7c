#pragma once
// The server's side of merging, the same for equipment, accessories, hero chips and pets. `R` is the kind's
// table row. The rules themselves are shared with the client (data/equipment/merge_rules.h).
#include <map>

#include "data/equipment/merge_rules.h"
#include "localserver/growth.h"

namespace localserver {

struct MergeOrder {
  std::string main;      // uid; the main piece keeps it
  StringList materials;  // uids
  IntMap items{};        // that stand in for pieces

  // From a request that lists the main piece first and names a material item by its id.
  static MergeOrder From(const StringList& entries);
  void RequireDistinctPieces() const;
};

// Refuses with CostNotEnough unless the materials and items are exactly what merging each of `steps` takes.
template <class R>
void RequireMaterials(const std::vector<const R*>& steps, std::vector<const R*> materials, IntMap items) {
  for (const R* step : steps) {
    const MergeRule rule = MergeRuleOf(*step);
    Require(rule.count > 0, errors::TimesMaxLimit);
    for (int32_t taken = 0; taken < rule.count; ++taken) {
      const auto piece =
          std::ranges::find_if(materials, [&](const R* row) { return IsMergeMaterial(*step, *row); });
      if (piece != materials.end())
        materials.erase(piece);
      else
        Require(rule.item > 0 && items[rule.item]-- > 0, errors::CostNotEnough);
    }
  }
  Require(materials.empty(), errors::CostNotEnough);
  for (const auto& [id, left] : items) Require(left == 0, errors::CostNotEnough);
}

template <class R>
struct MergeCandidate {
  std::string uid;
  const R* row;
  bool in_use;
  int32_t level;
};

// One order for each full group of copies. The pieces in use and those of the highest levels become the main
// pieces.
template <class R>
std::vector<MergeOrder> OneKeyOrders(std::vector<MergeCandidate<R>> pieces) {
  std::ranges::sort(pieces, {},
                    [](const auto& piece) { return std::tuple(!piece.in_use, -piece.level, piece.uid); });
  std::map<int32_t, StringList> copies;
  for (const auto& piece : pieces) {
    const R& row = *piece.row;
    if (MergesAutomatically(row.Quality) && row.CompositeResults != 0 && IsMergeMaterial(row, row))
      copies[row.Id].push_back(piece.uid);
  }
  std::vector<MergeOrder> orders;
  for (auto& [id, uids] : copies) {
    const auto needed = size_t(MergeRuleOf(RowOf<R>(id)).count);
    for (size_t main = 0; main + needed < uids.size(); ++main) {
      orders.push_back({uids[main], StringList(uids.end() - ptrdiff_t(needed), uids.end())});
      uids.resize(uids.size() - needed);
    }
  }
  return orders;
}

}  // namespace localserver
