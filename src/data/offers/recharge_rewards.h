#pragma once
// Rewards for purchases: the later days of a first-purchase pack, the three-day streak ("coiled recharge"),
// packages that pay once a day, and the newcomers' steps for topping up on several days.
#include "data/core/held.h"
#include "data/player/milestone.h"

struct DRActivitySignIn;
struct DRCoiledRecharge;
namespace proto::activity {
class CoiledRechargeList;
class NewbieRechargeInfo;
}  // namespace proto::activity
namespace proto::user {
class BuyGoodInfo;
class RechargeSevenDayReward;
}  // namespace proto::user

// The states of steps in the streak's and the newcomers' records, where a locked step has no entry, and of
// the rewards in UserInfo.
namespace RechargeStep {
inline constexpr int32_t kOpen = 0, kReached = 1, kTaken = 2;
}
// RechargeSevenDayReward::enable.
namespace PackageState {
inline constexpr int32_t kNotBought = 0, kRunning = 1, kOver = 2;
}

// The days of a row of SeveralDaysReward, in order; none for an unknown id.
std::vector<const DRActivitySignIn*> DaysOfPackage(int32_t tableid);

class RechargeRewards : public Feature {
 public:
  Held<proto::activity::CoiledRechargeList> CoiledRechargeData;
  Held<proto::activity::NewbieRechargeInfo> NewbieRechargeInfo;
  Held<proto::user::BuyGoodInfo> BuyGoodInfo;
  Held<proto::user::RechargeSevenDayReward> RechargeSign, ManyDaysLimitsPackge;

  Task<bool> rpc_first_pay_day_reward(int32_t rewardId, int32_t day);  // days count from 1
  bool isFirstShowRed = false;  // the first-purchase screen has been shown in this run

  Task<bool> RpcCoiledRecharge(int32_t stepId);  // claims a step
  ClaimState StateOf(const DRCoiledRecharge& step) const;
  int64_t GetCoiledRechargeEndtime() const;  // of the last day; 0 without one

  // `tableid` and `type` are the id of one of the two packages.
  Task<bool> RpcRechargeSevenDayRewardInfo(int32_t tableid, bool overlay = true);
  Task<bool> RpcGetRewardRechargeSevenDay(int32_t today, int32_t tableid);
  const proto::user::RechargeSevenDayReward& Package(int32_t type) const;
  bool IsSigned(int32_t type, int32_t day) const;  // the day's reward is taken
  int32_t FirstUnclaimedDay(int32_t type) const;   // of the days that have come; 0: none

  Task<bool> ReqNewbieRechargeInfo();
  Task<bool> ReceiveNewbieRechargeAward(int32_t id);

 private:
  void StorePackage(const std::string& json);
};
