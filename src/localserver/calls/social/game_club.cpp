// The game club and the city rankings of a mini-game's host. Likes, sign-ins and progress are what the host
// has reported, in the player's ReqGameCenterData; no host reports to this server, so they stay at 0.
#include "data/social/invitations.h"
#include "localserver/checks.h"
#include "localserver/claims.h"
#include "localserver/wallet.h"
#include "sdk.pb.h"
#include "tables/game_center_tables.h"
#include "util/contains.h"

namespace localserver {
namespace {

using namespace proto::sdk;
using Club = ReqGameCenterData;

// The entry of a table row; it is added if the list lacks it.
template <class Entry>
Entry& EntryOf(google::protobuf::RepeatedPtrField<Entry>& entries, int32_t id) {
  Entry& entry = FindOrAdd(entries, id, &Entry::tableid);
  entry.set_tableid(id);
  return entry;
}

void Pay(CallContext& call, bool reached, bool claimed, const IntMap& reward) {
  RequireClaimable(reached, claimed);
  GrantAward(call, reward, "GameClub");
}

std::string ShowClub(CallContext& call) {
  Club club = call.player.Get<Club>();
  for (const auto& row : Utils::Table::LoadAll<DRGameCenterSign>())
    EntryOf(*club.mutable_signdata()->mutable_rewards(), row.Id);
  for (const auto& row : Utils::Table::LoadAll<DRGameCenterTask>())
    EntryOf(*club.mutable_taskdata()->mutable_tasks(), row.Id);
  return ToJson(club);
}

std::string ClaimLikes(CallContext& call) {
  auto answer = call.Read<ReqGameCenterNewReceiveReward>();
  const auto& row = RowOf<DRGameCenterNew>(answer.tableid());
  auto& likes = *call.player.Change<Club>().mutable_newdata();
  Pay(call, likes.likecount() >= row.Like, likes.iscomplete(), row.Reward);
  likes.set_iscomplete(true);
  *answer.mutable_data() = likes;
  return ToJson(answer);
}

std::string ClaimSignIn(CallContext& call) {
  auto answer = call.Read<ReqGameCenterSignReceiveReward>();
  const auto& row = RowOf<DRGameCenterSign>(answer.reward().tableid());
  auto& signIns = *call.player.Change<Club>().mutable_signdata();
  auto& reward = EntryOf(*signIns.mutable_rewards(), row.Id);
  Pay(call, signIns.day() >= row.Days, reward.isreceivereward(), row.Reward);
  reward.set_isreceivereward(true);
  *answer.mutable_reward() = reward;
  return ToJson(answer);
}

std::string ClaimTask(CallContext& call) {
  auto answer = call.Read<ReqGameCenterTaskReceiveReward>();
  const auto& row = RowOf<DRGameCenterTask>(answer.task().tableid());
  auto& task = EntryOf(*call.player.Change<Club>().mutable_taskdata()->mutable_tasks(), row.Id);
  Pay(call, task.progress() >= row.Target, task.isreceivereward(), row.Reward);
  task.set_isreceivereward(true);
  *answer.mutable_task() = task;
  return ToJson(answer);
}

// This server does not keep where players live, so both rankings are empty.
std::string SyncCity(CallContext& call) {
  Require(!call.payload.empty());
  return "{}";
}

std::string ShowRanking(CallContext& call) {
  RspCityRank ranking;
  ranking.set_type(PayloadNumber(call));
  Require(ranking.type() == kProvinceRanking || ranking.type() == kCityRanking);
  return ToJson(ranking);
}

constexpr CallRow kCalls[] = {
    {"rpc_game_center_data", ShowClub},          {"rpc_game_center_new_award", ClaimLikes},
    {"rpc_game_center_sign_award", ClaimSignIn}, {"rpc_game_center_task_award", ClaimTask},
    {"rpc_login_sync_city", SyncCity},           {"rpc_city_rank", ShowRanking},
};

}  // namespace

SERVER_GROUP(.calls = kCalls);

}  // namespace localserver
