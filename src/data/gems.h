#pragma once
// The player's gems.
#include "app/hub/held.h"

namespace proto::inventory {
class InventoryGemInfo;
}  // namespace proto::inventory

class Gems : public Feature {
 public:
  Held<proto::inventory::InventoryGemInfo> gemExtData;
};
