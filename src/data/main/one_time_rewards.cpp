/*
 * Requests one-time rewards and keeps what the server answers: the claimed functions in
 * FunctionPreviewReward, the purchase and rating state in UserInfo. The helpers in Utils::Game
 * join that list with the function table and the unlock conditions to tell which preview rewards
 * can be claimed. The list has to be loaded first, or claimed functions look unclaimed.
 */
#include "data/main/one_time_rewards.h"

#include "data/core/ask_into.h"
#include "data/core/loads.h"
#include "data/player/functions.h"
#include "data/player/player_account.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "tables/function_unlock_tables.h"
#include "user.pb.h"
#include "util/collections.h"
#include "util/contains.h"

using namespace proto::user;

namespace {

// Both evaluation answers carry the same field, so one template serves either type; the rest of
// UserInfo stays as it is.
template <class Answer>
void TakeEvaluation(const std::string& json) {
  const int32_t evaluation = FromJson<Answer>(json).evaluation();
  Global<PlayerAccount>().UserInfo.Change([&](auto& info) { info.set_evaluation(evaluation); });
}

}  // namespace

void OneTimeRewards::TakeReceived(const std::string& json) {
  const auto answer = FromJson<RpsFunctionReward>(json);
  // The answer replaces the old list instead of adding to it. The red dot is updated afterwards,
  // so that it can go by the new list.
  FunctionPreviewReward->assign(answer.recevied().begin(), answer.recevied().end());
  UpdateRedHot(RedDotType::PreviewFunctio);
}

Task<bool> OneTimeRewards::RpcFunctionRewardInfo(bool overlay) {
  return Load({"rpc_function_reward_info", "", overlay}, [this](auto& json) { TakeReceived(json); });
}

Task<bool> OneTimeRewards::RpcGetFunctionReward(int32_t function) {
  ReqGetFunctionReward request;
  request.set_id(function);
  return AskDone({"rpc_get_function_reward", request, true}, [this](auto& json) { TakeReceived(json); });
}

Task<bool> OneTimeRewards::PrcReceiveFirstRefill() {
  return AskInto({"rpc_first_purchase_award", "", true}, Global<PlayerAccount>().UserInfo);
}

Task<bool> OneTimeRewards::PrcReceiveAdvancedFirstRecharge(int32_t cid) {
  return AskInto({"rpc_recharge_award", cid, true}, Global<PlayerAccount>().UserInfo);
}

Task<bool> OneTimeRewards::PrcUpEvaluate() {
  return AskDone({"rpc_up_evaluate", "", true}, TakeEvaluation<EvaluationStateRsp>);
}

Task<bool> OneTimeRewards::PrcUpEvaluateReward() {
  // Set before the request goes out, so that it already holds when the answer comes.
  Global<Wallet>().ReceiveInfo->Immediately = true;
  return AskDone({"rpc_get_evaluate_reward", "", true}, TakeEvaluation<EvaluationRewardRsp>);
}

namespace Utils::Game {

std::vector<const DRFunctionCfg*> GetAllOpenFunctions() {
  std::vector<const DRFunctionCfg*> all;
  // Rows without State or without a reward are left out; rows of equal Order keep the table's
  // order.
  for (auto& row : Table::LoadAll<DRFunctionCfg>())
    if (row.State && !row.Reward.empty()) all.push_back(&row);
  Utils::Collections::StableSort(all, &DRFunctionCfg::Order);
  return all;
}

bool IsOpen(int32_t function) { return Global<Functions>().ConditionPass(Functions::Function(function)); }

bool IsRecevied(int32_t function) {
  return Contains(*Global<OneTimeRewards>().FunctionPreviewReward, function);
}

bool IsCanReceviedPreviewFunctions() {
  return std::ranges::any_of(GetAllOpenFunctions(),
                             [](auto* row) { return !IsRecevied(row->Id) && IsOpen(row->Id); });
}

std::string GetFunctionCfgDesc(const DRFunctionCfg& function) {
  return Global<Functions>().ConditionText(function);
}

std::string GetNextSystemName() {
  const auto all = GetAllOpenFunctions();
  // The search runs from the back, and base() then points one past the last open function. For
  // open, closed, open, closed that is the fourth; with none open it is the first, and with the
  // last one open it is the end.
  const auto next = std::find_if(all.rbegin(), all.rend(), [](auto* row) { return IsOpen(row->Id); }).base();
  return next == all.end() ? "" : GetFunctionCfgDesc(**next);
}

}  // namespace Utils::Game
