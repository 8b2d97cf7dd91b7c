/*
 * Keeps the records of the passes and sends the player's claims and purchases of experience to the
 * server. Each request carries an action and, where needed, an extra text with the ids and the
 * tier; the answer replaces the held record, so nothing is marked as claimed here. The season's
 * requests are built by SeasonRequest, and RpcSeasonInfo sends those that the player makes. Claims
 * of chosen steps and bought experience are reported to analytics once they have succeeded.
 */
#include "data/offers/passes.h"

#include "activity.pb.h"
#include "data/core/ask_into.h"
#include "data/core/loads.h"
#include "data/levels/levels.h"
#include "data/offers/pass_rules.h"
#include "platform/analytics.h"
#include "tables/pass_tables.h"
#include "user.pb.h"

using namespace proto::activity;

namespace {

// The ids 3, 5 and 8 become "3,5,8"; an empty list gives an empty text.
std::string Joined(const IntList& ids) {
  std::string text;
  for (const int32_t id : ids) text += (text.empty() ? "" : ",") + std::to_string(id);
  return text;
}

std::string SeasonRequest(ActivityAction action, const std::string& extra = "") {
  ReqSeasonPass request;
  request.set_action(action);
  request.set_extra(extra);
  return ToJson(request);
}

void ReportSeason(int32_t gear, const char* reason, int32_t row) {
  ChannelLogic::SendShuShuEvent("seasonpass",
                                {{"seasonpass_type", std::to_string(gear)},
                                 {"reason", reason},
                                 {"seasonpass_Get", std::to_string(row)},
                                 {"level_id", std::to_string(Global<Levels>().LastPassLevelID())}});
}

}  // namespace

const PassUint& Passes::PassOf(int32_t type) const {
  const PassUint* pass = Find(BattlePassInfo->list(), type);
  // The default instance lives as long as the program, so a reference to it can be returned. All
  // its maps are empty, which leaves only the free tier owned.
  return pass ? *pass : PassUint::default_instance();
}

bool Passes::IsUnlockBattlePass(int32_t type) const {
  const auto first = Utils::Table::First(&DRBattlePass::Type, type);
  return first && first->require <= Global<Levels>().LevelInfo->level_now();
}

bool Passes::IsReveiveBattlePass(const DRBattlePass& table) const {
  // Passing true for reached leaves the level test to the caller.
  for (int32_t gear = 0; gear < kPassGears; ++gear)
    if (PassState(PassOf(table.Type), table.Id, gear, true) == ClaimState::Claimable) return true;
  return false;
}

Task<bool> Passes::RepReceoiveBattlePass(IntList cid, int32_t type, int32_t gear) {
  ReqBattlePass request;
  request.set_action(ONECLICK);
  request.set_extra(engine::WriteRecord(
      TextMap{{"id", Joined(cid)}, {"type", std::to_string(type)}, {"gear", std::to_string(gear)}}));
  return AskInto<RspBattlePass>({"rpc_battle_pass", request, true}, BattlePassInfo);
}

Task<bool> Passes::RpcSeasonInfo(std::string request) {
  return AskInto<RspSeasonPass>({"rpc_season_pass", std::move(request), true}, SeasonInfo);
}

Task<bool> Passes::InitSeasonInfo() {
  return LoadInto<RspSeasonPass>({"rpc_season_pass", SeasonRequest(GET)}, SeasonInfo);
}
Task<bool> Passes::ReqSeasonOneReceive() { return RpcSeasonInfo(SeasonRequest(ONECLICK)); }

Task<bool> Passes::ReceiveSeasonReward(IntList cid, int32_t gear) {
  const TextMap extra{{"id", Joined(cid)}, {"gear", std::to_string(gear)}};
  const bool claimed = co_await RpcSeasonInfo(SeasonRequest(ONECLICK, engine::WriteRecord(extra)));
  // cid needs at least one id, because the report names the first one as its row.
  if (claimed) ReportSeason(gear, "Reward", cid.at(0));
  co_return claimed;
}

Task<bool> Passes::ReqInstantUnlock() {
  const PassUint& pass = SeasonInfo->list();
  // Worked out before the request, because the answer replaces the record that pass refers to. It
  // is 0 when both paid tiers are owned.
  const int32_t firstUnbought = !OwnsGear(pass, 1) ? 1 : !OwnsGear(pass, 2) ? 2 : 0;
  const bool bought = co_await RpcSeasonInfo(SeasonRequest(BUYEXP));
  if (bought) ReportSeason(firstUnbought, "UnLock", 0);
  co_return bought;
}
