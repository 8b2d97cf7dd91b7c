// Rewards that each player gets once: for functions that have opened, the first purchase and a rating.
#include "consts.pb.h"
#include "data/offers/recharge_rewards.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "localserver/checks.h"
#include "localserver/claims.h"
#include "localserver/functions.h"
#include "localserver/records.h"
#include "localserver/wallet.h"
#include "tables/function_unlock_tables.h"
#include "tables/pass_tables.h"
#include "user.pb.h"
#include "util/contains.h"

namespace localserver {
namespace {

using namespace proto::user;
using RechargeStep::kReached;
using RechargeStep::kTaken;

// Gives out one-time rewards and remembers in the player's records that they were taken. Function
// rewards are kept as a list of claimed ids, while the purchase, recharge and rating rewards each
// have a state that goes from kReached to kTaken. Each claim checks its state, marks the reward as
// taken, grants it and answers with the new state. Of the states, only the rating is moved to
// kReached here, by Rate.
constexpr int32_t kFirstPurchaseAward = 1;

std::string ClaimFunctionReward(CallContext& call) {
  const auto& function = RowOf<DRFunctionCfg>(call.Read<ReqGetFunctionReward>().id());
  // A function that is switched off or has no reward is refused before the player's progress is
  // looked at.
  Require(function.State && !function.Reward.empty());
  Require(HasOpened(call, function), errors::PreNotFinish);
  auto& taken = call.player.Change<RpsFunctionReward>();
  Require(!Contains(taken.recevied(), function.Id), errors::AlreadyRecieved);
  taken.add_recevied(function.Id);
  GrantAward(call, function.Reward, "FunctionReward");
  return Record<RpsFunctionReward>(call);
}

// Any state besides these two passes false twice, so it counts as neither reached nor taken.
void RequireReached(int32_t state) { RequireClaimable(state == kReached, state == kTaken); }

std::string ClaimFirstPurchase(CallContext& call) {
  auto& user = call.player.Change<UserInfo>();
  RequireReached(user.first_purchase());
  user.set_first_purchase(kTaken);
  GrantAward(call, RowOf<DRAward>(kFirstPurchaseAward, errors::ConfigError).Content, "FirstRecharge");
  return Record<UserInfo>(call);
}

std::string ClaimRechargeAward(CallContext& call) {
  const DRAward& row = RowOf<DRAward>(PayloadNumber(call));
  const std::string id = std::to_string(row.Id);
  auto& user = call.player.Change<UserInfo>();
  // The mutable accessor is called only on a match, so a player without this award does not get an
  // empty one. A step with the same id in the loop below takes its place.
  RechargeAward* award = user.recharge_award().award_id() == id ? user.mutable_recharge_award() : nullptr;
  for (auto& step : *user.mutable_accumulated_charge())
    if (step.award_id() == id) award = &step;
  // A missing award counts as state 0 and must be refused here, before the pointer is used. This
  // holds only while 0 is not kReached.
  RequireReached(award ? award->state() : 0);
  award->set_state(kTaken);
  GrantAward(call, row.Content, "FirstWeaponEvoGift");
  return Record<UserInfo>(call);
}

// Both rating calls answer with the same single field but in different message types, hence the
// template.
template <class Answer>
std::string Evaluation(CallContext& call) {
  Answer answer;
  answer.set_evaluation(call.player.Get<UserInfo>().evaluation());
  return ToJson(answer);
}

std::string Rate(CallContext& call) {
  auto& user = call.player.Change<UserInfo>();
  // Taking the larger value keeps the state from going back, so rating again after the claim does
  // not reopen the reward as long as kTaken is above kReached.
  user.set_evaluation(std::max(user.evaluation(), kReached));
  return Evaluation<EvaluationStateRsp>(call);
}

std::string ClaimRatingReward(CallContext& call) {
  using namespace proto::consts;
  auto& user = call.player.Change<UserInfo>();
  RequireReached(user.evaluation());
  user.set_evaluation(kTaken);
  // Both the item and its count come from the table of constants, so neither is fixed in code.
  Grant(call, {{Const::GetTableConst(EvaluateRewardItemId), Const::GetTableConst(EvaluateRewardItemNum)}},
        "Evaluate");
  return Evaluation<EvaluationRewardRsp>(call);
}

constexpr CallRow kCalls[] = {
    {"rpc_function_reward_info", Record<RpsFunctionReward>},
    {"rpc_get_function_reward", ClaimFunctionReward},
    {"rpc_first_purchase_award", ClaimFirstPurchase},
    {"rpc_recharge_award", ClaimRechargeAward},
    {"rpc_up_evaluate", Rate},
    {"rpc_get_evaluate_reward", ClaimRatingReward},
};

}  // namespace

SERVER_GROUP(.calls = kCalls);

}  // namespace localserver
