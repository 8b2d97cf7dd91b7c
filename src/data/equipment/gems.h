#pragma once
// The player's gems.
#include "data/core/held.h"

namespace proto::inventory {
class InventoryGemInfo;
}  // namespace proto::inventory

class Gems : public Feature {
 public:
  Held<proto::inventory::InventoryGemInfo> gemExtData;
};
