#pragma once
// Bonds between heroes.
#include "data/core/held.h"

namespace proto::inventory {
class BondDatas;
}  // namespace proto::inventory

class Bonds : public Feature {
 public:
  Held<proto::inventory::BondDatas> bondDatas;
};
