#include "data/offers/recharge_rewards.h"

#include "framework/constants.h"
#include "user.pb.h"

bool RechargeRewards::IsSigned(int32_t type, int32_t day) const {
  const auto& record = type == Const::ManyDaysLimitsPackageId ? ManyDaysLimitsPackge : RechargeSign;
  return std::ranges::count(record->reward_days(), day) > 0;
}
