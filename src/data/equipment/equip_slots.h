#pragma once
// The six places for equipment: how far each is intensified and which gems it bears.
#include "data/core/held.h"

namespace proto::inventory {
class ResEquipPartData;
}  // namespace proto::inventory

class EquipSlots : public Feature {
 public:
  Held<proto::inventory::ResEquipPartData> slotData;
};
