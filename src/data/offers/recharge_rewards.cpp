/*
 * Asks the server for the rewards that come with recharging and keeps the records that the screens
 * read: the days of the first payment, the streak, the two packages and the newcomers' steps. Each
 * claim stores the record from its answer, and the state functions work from those records alone.
 * The two packages share one message type, and the package id decides which field is written and
 * read.
 */
#include "data/offers/recharge_rewards.h"

#include "activity.pb.h"
#include "data/core/ask_into.h"
#include "data/core/loads.h"
#include "data/offers/award_offers.h"
#include "data/player/functions.h"
#include "framework/constants.h"
#include "tables/activity_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/pass_tables.h"
#include "tables/seven_day_tables.h"
#include "tables/shop_tables.h"
#include "user.pb.h"
#include "util/contains.h"
#include "util/time_help.h"

using proto::user::RechargeSevenDayReward;

std::vector<const DRActivitySignIn*> DaysOfPackage(int32_t tableid) {
  const auto package = Utils::Table::Load<DRSeveralDaysReward>(tableid);
  // An unknown id gives an empty list, the same as a package without days.
  if (!package) return {};
  const auto& days = Utils::Table::Group(&DRActivitySignIn::Group, package->Group);
  return {days.begin(), days.end()};
}

Task<bool> RechargeRewards::rpc_first_pay_day_reward(int32_t rewardId, int32_t day) {
  proto::user::RpcFirstPayDayReward request;
  request.set_id(rewardId);
  request.set_day(day);
  return AskDone({"rpc_first_pay_day_reward", request, true}, [this, rewardId](const std::string& json) {
    const auto goods = FromJson<proto::user::Goods>(json);
    const int32_t shopId = Utils::Game::GetShopForArward(rewardId)->Id;
    // The map's key is the shop row and not the reward, so the id is translated first. Only this
    // entry changes; the other goods stay.
    BuyGoodInfo.Change([&](auto& info) { (*info.mutable_good())[shopId] = goods; });
  });
}

// ---- The streak

Task<bool> RechargeRewards::RpcCoiledRecharge(int32_t stepId) {
  proto::activity::ReqCoiledRecharge request;
  request.set_action(proto::activity::REWARD);
  request.set_extra(stepId);
  return AskDone({"rpc_coiled_recharge", request, true}, [this](const std::string& json) {
    CoiledRechargeData.Store(FromJson<proto::activity::RspCoiledRecharge>(json));
  });
}

ClaimState RechargeRewards::StateOf(const DRCoiledRecharge& step) const {
  const auto* day = Find(CoiledRechargeData->list(), step.GroupSort);
  const auto* unit = day ? Find(day->coiled(), step.Id) : nullptr;
  // A step that the record lacks, or whose time has not begun, is open whatever has been paid.
  if (!unit || Utils::TimeHelp::CurTime() < unit->start_time()) return ClaimState::Open;
  if (unit->state() == RechargeStep::kTaken) return ClaimState::Claimed;
  // The sum belongs to the day, so one recharge can fulfil several steps: with 30 paid, the steps
  // of 10 and 30 can be claimed and that of 50 stays open.
  return day->recharge() >= step.Condition ? ClaimState::Claimable : ClaimState::Open;
}

int64_t RechargeRewards::GetCoiledRechargeEndtime() const {
  int64_t end = 0;
  for (const auto& [number, day] : InOrder(CoiledRechargeData->list()))
    if (!day.coiled().empty()) end = day.coiled().begin()->second.end_time();  // a day's steps end together
  return end;
}

// ---- Packages

void RechargeRewards::StorePackage(const std::string& json) {
  const auto package = FromJson<RechargeSevenDayReward>(json);
  // The id inside the answer chooses the field, not the id that was asked for.
  const bool manyDays = package.id() == Const::ManyDaysLimitsPackageId;
  (manyDays ? ManyDaysLimitsPackge : RechargeSign).Store(package);
  // Raised after the package is stored, so that whoever listens reads the new one.
  if (manyDays) Global<Functions>().RefreshFuncUnlock.Raise(Functions::Function::ManyDaysLimitsPackage, 1);
}

Task<bool> RechargeRewards::RpcRechargeSevenDayRewardInfo(int32_t tableid, bool overlay) {
  proto::user::ReqRechargeSevenDayRewardInfo request;
  request.set_id(tableid);
  return Load({"rpc_recharge_seven_day_reward", request, overlay},
              [this](auto& json) { StorePackage(json); });
}

Task<bool> RechargeRewards::RpcGetRewardRechargeSevenDay(int32_t today, int32_t tableid) {
  proto::user::ReqGetRewardRechargeSevenDay request;
  request.set_today(today);
  request.set_id(tableid);
  return AskDone({"rpc_get_recharge_seven_day_reward", request, true},
                 [this](auto& json) { StorePackage(json); });
}

const RechargeSevenDayReward& RechargeRewards::Package(int32_t type) const {
  // Every type other than ManyDaysLimitsPackageId reads RechargeSign, which matches the choice in
  // StorePackage.
  return type == Const::ManyDaysLimitsPackageId ? *ManyDaysLimitsPackge : *RechargeSign;
}

bool RechargeRewards::IsSigned(int32_t type, int32_t day) const {
  return Contains(Package(type).reward_days(), day);
}

int32_t RechargeRewards::FirstUnclaimedDay(int32_t type) const {
  // 0 is free to mean that nothing is due, because days count from 1.
  if (Package(type).enable() != PackageState::kRunning) return 0;
  // Days up to the login count can be claimed in arrears: with 4 login days and days 1, 2 and 4
  // taken, the result is 3.
  for (int32_t day = 1; day <= Package(type).day_login(); ++day)
    if (!IsSigned(type, day)) return day;
  return 0;
}

// ---- Newcomers' steps

Task<bool> RechargeRewards::ReqNewbieRechargeInfo() {
  return AskInto({"rpc_newbie_recharge", "", true}, NewbieRechargeInfo);
}

Task<bool> RechargeRewards::ReceiveNewbieRechargeAward(int32_t id) {
  // The answer to a claim goes into the same field as ReqNewbieRechargeInfo's, so no second
  // request is needed after it.
  return AskInto({"rpc_newbie_recharge_award", id, true}, NewbieRechargeInfo);
}
