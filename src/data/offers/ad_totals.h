#pragma once
// Rewards for advertisements watched in all.
#include "data/core/held.h"
#include "data/heroes/actor_attribute.h"
#include "data/player/milestone.h"

struct DRAdCumulative;
namespace proto::activity {
class AdvertisementTotal;
class ReqAdvertisementTotal;
}  // namespace proto::activity

// What the unlocked privileges of the ladder add to an attribute; the embedded server shares it.
float AdPrivilege(const proto::activity::AdvertisementTotal& videos, ActorAttribute attribute);
// The same for what is counted, such as free claims: each privilege adds its whole number.
int32_t GetFreeTimes(const proto::activity::AdvertisementTotal& videos, ActorAttribute attribute);

// The state of a step's reward and of its privilege. A step without a privilege counts as claimed.
ClaimState AdRewardState(const proto::activity::AdvertisementTotal& videos, const DRAdCumulative& step);
ClaimState AdPrivilegeState(const proto::activity::AdvertisementTotal& videos, const DRAdCumulative& step);
int32_t LastAdStep();  // videos needed for the whole ladder; further ones earn void pieces

class AdTotals : public Feature {
 public:
  Held<proto::activity::AdvertisementTotal> AdTotalInfo;

  Task<> ReportAdTotal();  // one more video; the channel calls it
  Task<> ReportMissing();  // videos whose report was lost
  bool HasAdAll() const;   // some step of the ladder is not reached yet
  // Claims a step's reward or, with `iskey`, activates its privilege. Step 0 claims the void pieces.
  Task<bool> RepReceiveAdTotal(int32_t cid, bool iskey);

 private:
  Task<bool> RpcAdCumulative(proto::activity::ReqAdvertisementTotal request, bool overlay);
  PerLogin<bool> reporting_{false};
};
