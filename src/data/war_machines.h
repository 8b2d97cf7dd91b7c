#pragma once
// The player's war machines.
#include "app/hub/held.h"

namespace proto::inventory {
class MechaList;
}  // namespace proto::inventory

class WarMachines : public Feature {
 public:
  Held<proto::inventory::MechaList> PetData;
};
