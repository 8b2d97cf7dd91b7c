#pragma once
// The player's pets.
#include "data/core/held.h"

namespace proto::inventory {
class RspPetAction;
}  // namespace proto::inventory

class Pets : public Feature {
 public:
  Held<proto::inventory::RspPetAction> PetInfo;
};
