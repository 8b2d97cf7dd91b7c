#pragma once
// Rewards for purchases.
#include "data/core/held.h"

namespace proto::activity {
class CoiledRechargeList;
class NewbieRechargeInfo;
}  // namespace proto::activity
namespace proto::user {
class BuyGoodInfo;
class RechargeSevenDayReward;
}  // namespace proto::user

class RechargeRewards : public Feature {
 public:
  Held<proto::activity::CoiledRechargeList> CoiledRechargeData;
  Held<proto::activity::NewbieRechargeInfo> NewbieRechargeInfo;
  Held<proto::user::BuyGoodInfo> BuyGoodInfo;
  Held<proto::user::RechargeSevenDayReward> RechargeSign, ManyDaysLimitsPackge;

  // Whether a day's reward is taken; `type` is the id of one of those two records.
  bool IsSigned(int32_t type, int32_t day) const;
};
