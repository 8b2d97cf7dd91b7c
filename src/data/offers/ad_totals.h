#pragma once
// Rewards for advertisements watched in all.
#include "data/core/held.h"

namespace proto::activity {
class AdvertisementTotal;
}  // namespace proto::activity

class AdTotals : public Feature {
 public:
  Held<proto::activity::AdvertisementTotal> AdTotalInfo;

  Task<> ReportAdTotal();  // one more video; the channel calls it
  bool HasAdAll() const;   // some step of the ladder is not reached yet
};
