#include "localserver/merging.h"

#include "engine/core/text.h"
#include "tables/item_tables.h"

namespace localserver {

MergeOrder MergeOrder::From(const StringList& entries) {
  Require(!entries.empty());
  MergeOrder order{entries.front(), {}};
  for (const std::string& entry : std::span(entries).subspan(1)) {
    if (const auto item = Utils::Table::Load<DRItem>(engine::ParseOr0(entry)))
      order.items.Add(item->Id, 1);
    else
      order.materials.push_back(entry);
  }
  return order;
}

void MergeOrder::RequireDistinctPieces() const {
  StringList all = materials;
  // Without the main piece in the check, it could also be listed as its own material.
  all.push_back(main);
  RequireDistinct(all);
}

}  // namespace localserver
