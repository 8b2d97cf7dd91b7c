#pragma once
// The chips that war machines bear.
#include "data/core/held_pieces.h"

namespace proto::inventory {
class MechaChip;
}  // namespace proto::inventory

class MechaChips : public Feature {
 public:
  HeldPieces<proto::inventory::MechaChip> MechaChipList;
};
