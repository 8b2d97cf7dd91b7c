#pragma once
// The player's war machines.
#include "data/core/held.h"

namespace proto::inventory {
class MechaList;
}  // namespace proto::inventory

class WarMachines : public Feature {
 public:
  Held<proto::inventory::MechaList> PetData;
};
