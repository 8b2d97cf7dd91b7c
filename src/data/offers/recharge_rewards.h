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
};
