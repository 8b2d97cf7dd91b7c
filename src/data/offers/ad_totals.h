#pragma once
// Rewards for advertisements watched in all.
#include "data/core/held.h"
#include "data/heroes/actor_attribute.h"

namespace proto::activity {
class AdvertisementTotal;
}  // namespace proto::activity

// What the unlocked privileges of the ladder add to an attribute; the embedded server shares it.
float AdPrivilege(const proto::activity::AdvertisementTotal& videos, ActorAttribute attribute);

class AdTotals : public Feature {
 public:
  Held<proto::activity::AdvertisementTotal> AdTotalInfo;

  Task<> ReportAdTotal();  // one more video; the channel calls it
  bool HasAdAll() const;   // some step of the ladder is not reached yet
};
