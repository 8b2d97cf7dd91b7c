#pragma once
// Rewards for advertisements watched in all.
#include "data/core/held.h"

namespace proto::activity {
class AdvertisementTotal;
}  // namespace proto::activity

class AdTotals : public Feature {
 public:
  Held<proto::activity::AdvertisementTotal> AdTotalInfo;
};
