#pragma once
// Rewards of the activities that always run.
#include "data/core/held.h"

namespace proto::user {
class ActivityRechargeAward;
class ActivitySingInAward;
class ActivityTaskAward;
class ActivityDiamondCostAward;
}  // namespace proto::user

class ResidentAwards : public Feature {
 public:
  Held<proto::user::ActivitySingInAward> ActivitySignInAward;
  Held<proto::user::ActivityRechargeAward> ActivityRechargeAward;
  Held<proto::user::ActivityTaskAward> ActivityTaskAward;
  Held<proto::user::ActivityDiamondCostAward> ActivityDiamondCostAward;
};
