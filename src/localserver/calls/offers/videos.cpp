// The count of watched videos, and rewards for what only the client can see, such as following the game.
#include "activity.pb.h"
#include "consts.pb.h"
#include "framework/constants.h"
#include "localserver/checks.h"
#include "localserver/limits.h"
#include "localserver/records.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "task.pb.h"

namespace localserver {
namespace {

using namespace proto::activity;

std::string AdvertisementTotalAction(CallContext& call) {
  const ActivityAction action = call.Read<ReqAdvertisementTotal>().action();
  Require(action == GET || action == REPORT, errors::NotOpen);
  if (action == REPORT) {
    auto& total = call.player.Change<AdvertisementTotal>();
    total.set_times(total.times() + 1);
    CountTasks(call, proto::task::AdViews, 1);
  }
  RspAdvertisementTotal answer;
  *answer.mutable_info() = call.player.Get<AdvertisementTotal>();
  return ToJson(answer);
}

// The request also names a reward. That is never read: anybody could name anything.
std::string ClientReward(CallContext& call) {
  Require(PayloadTexts(call).Get("reason") == "FollowUs:" + std::to_string(Const::DiamondID));
  ClaimOnce(call, {"FollowUs"});
  call.player.Change<AdvertisementTotal>().set_follow_reward_times(1);
  Grant(call, {{Const::DiamondID, Const::GetTableConst(proto::consts::DiamondFollow)}}, "FollowUs");
  return "{}";
}

constexpr CallRow kCalls[] = {
    {"rpc_advertisement_total", AdvertisementTotalAction},
    {"rpc_advertisement_client_reward", ClientReward},
};

}  // namespace

SERVER_GROUP(.calls = kCalls);

}  // namespace localserver
