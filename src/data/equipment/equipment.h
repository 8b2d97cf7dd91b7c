#pragma once
// The player's equipment and accessories, piece by piece.
#include "data/core/held_pieces.h"

namespace proto::inventory {
class InventoryEquip;
}  // namespace proto::inventory

class Equipment : public Feature {
 public:
  HeldPieces<proto::inventory::InventoryEquip> Pieces;
};
