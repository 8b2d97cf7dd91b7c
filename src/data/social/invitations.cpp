/*
 * Keeps the held invitation, game club and ranking records in step with the server's answers. A
 * full game club answer is merged into what is held, while a claim's answer only updates the
 * completion or claim mark it brings. The claims ask first and touch the held record only after a
 * usable answer, and only if that record has been loaded. Rankings are stored whole, one record
 * for provinces and one for cities.
 */
#include "data/social/invitations.h"

#include "data/core/ask_into.h"
#include "data/core/loads.h"
#include "platform/mini_game.h"
#include "sdk.pb.h"
#include "tables/game_center_tables.h"
#include "util/contains.h"
#include "util/table.h"

using namespace proto::sdk;

namespace {

// A count of 0 never lowers what is known, and unknown tasks are not added.
void MergeTasks(const GameCenterTaskData& news, GameCenterTaskData& held) {
  // Tasks are matched by table id, so the held order stays and a held task that the answer lacks
  // keeps its values.
  for (GameCenterTaskInfo& task : *held.mutable_tasks())
    for (const GameCenterTaskInfo& answered : news.tasks()) {
      if (answered.tableid() != task.tableid()) continue;
      task.set_isreceivereward(answered.isreceivereward());
      // A held progress of 3 stays 3 when the answer says 0, but becomes 2 when it says 2. The
      // claim mark above is copied in either case.
      if (answered.progress() >= 1) task.set_progress(answered.progress());
    }
}

// Serves both sign-in rewards and tasks. The entry type is deduced from the answer, so the list
// must hold the same message type. An id that is not in the list changes nothing.
template <class Entries, class Entry>
void TakeClaimMark(Entries& entries, const Entry& answered) {
  for (Entry& entry : entries)
    if (entry.tableid() == answered.tableid()) entry.set_isreceivereward(answered.isreceivereward());
}

}  // namespace

std::vector<Milestone> InviteLadder(const Invite& week) {
  std::vector<Milestone> ladder;
  for (const DRInvite* tier : Utils::Table::Group(&DRInvite::type, kWeeklyInvite)) {
    // The claimed tiers are listed as text, so the tier with id 7 is looked up as "7".
    const bool claimed = Contains(week.week_received(), std::to_string(tier->Id));
    ladder.push_back({tier->Id, float(tier->count), float(week.invite_count()), claimed, tier->Item});
  }
  return ladder;
}

Task<bool> Invitations::RpcGetInviteInfo() { return AskInto({"rpc_invite_data", "", true}, Invite); }

Task<bool> Invitations::RpcReceiveInviteRewards(int32_t id) {
  return AskInto({"rpc_invite_week_received", id, true}, Invite);
}

void Invitations::MergeGameClubdata(const std::string& json) {
  const auto news = FromJson<ReqGameCenterData>(json);
  GameClubdata.Change([&](ReqGameCenterData& held) {
    if (news.has_newdata()) held.mutable_newdata()->set_iscomplete(news.newdata().iscomplete());
    // An answer without newdata reads as a like count of 0 here, so the held count survives.
    if (news.newdata().likecount() >= 1) held.mutable_newdata()->set_likecount(news.newdata().likecount());
    if (news.has_signdata()) *held.mutable_signdata() = news.signdata();
    // The first tasks are taken whole, because MergeTasks only updates tasks already held and
    // would leave an empty list empty.
    if (held.taskdata().tasks().empty())
      *held.mutable_taskdata() = news.taskdata();
    else
      MergeTasks(news.taskdata(), *held.mutable_taskdata());
  });
}

Task<bool> Invitations::RpcGameCenterData() {
  return AskDone({"rpc_game_center_data", "", true},
                 [this](const std::string& json) { MergeGameClubdata(json); });
}

Task<bool> Invitations::RpcGameCenterNewReceiveReward(int32_t tableID) {
  ReqGameCenterNewReceiveReward request;
  request.set_tableid(tableID);
  const auto answer =
      co_await Ask<ReqGameCenterNewReceiveReward>({"rpc_game_center_new_award", request, true});
  // An answer without its data counts as a failure too, as there is no completion mark to take
  // over.
  if (!answer || !answer->has_data()) co_return false;
  // Before the first load there is no record to mark, yet the claim has succeeded and still
  // returns true.
  if (GameClubdata.Loaded())
    GameClubdata.Change(
        [&](auto& held) { held.mutable_newdata()->set_iscomplete(answer->data().iscomplete()); });
  co_return true;
}

Task<bool> Invitations::RpcGameCenterSignReceiveReward(int32_t tableID) {
  ReqGameCenterSignReceiveReward request;
  request.mutable_reward()->set_tableid(tableID);
  const auto answer =
      co_await Ask<ReqGameCenterSignReceiveReward>({"rpc_game_center_sign_award", request, true});
  if (!answer || !answer->has_reward()) co_return false;
  if (GameClubdata.Loaded())
    GameClubdata.Change(
        [&](auto& held) { TakeClaimMark(*held.mutable_signdata()->mutable_rewards(), answer->reward()); });
  co_return true;
}

Task<bool> Invitations::RpcGameCenterTaskReceiveReward(int32_t tableID) {
  ReqGameCenterTaskReceiveReward request;
  request.mutable_task()->set_tableid(tableID);
  const auto answer =
      co_await Ask<ReqGameCenterTaskReceiveReward>({"rpc_game_center_task_award", request, true});
  if (!answer || !answer->has_task()) co_return false;
  if (GameClubdata.Loaded())
    GameClubdata.Change(
        [&](auto& held) { TakeClaimMark(*held.mutable_taskdata()->mutable_tasks(), answer->task()); });
  co_return true;
}

Task<> Invitations::RpcLoginSyncCity() {
  const std::string login = App::State<MiniGame>().verifyLogin;
  if (login.empty()) co_return;
  co_await AskText({.id = "rpc_login_sync_city", .payload = login, .secret = true});
}

// The answer says itself which ranking it is.
Task<> Invitations::RpcCityRank(int32_t rankType) {
  co_await Load({"rpc_city_rank", rankType}, [this](const std::string& json) {
    const auto ranking = FromJson<RspCityRank>(json);
    // The type in the answer picks the record, not the rankType asked for; an answer with neither
    // type changes nothing.
    if (ranking.type() == kProvinceRanking) provincesRank.Store(ranking);
    if (ranking.type() == kCityRanking) cityRank.Store(ranking);
  });
}
