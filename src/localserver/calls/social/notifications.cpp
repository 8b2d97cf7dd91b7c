// Which notification topics the player has subscribed to, and the offerwall's claim.
#include "localserver/checks.h"
#include "localserver/records.h"
#include "user.pb.h"

namespace localserver {
namespace {

using namespace proto::user;

// This server sends no notifications to devices, so it does not store the token.
std::string RegisterToken(CallContext& call) {
  Require(!call.Read<RefreshClientToken>().clientid().empty());
  return Record<TopicInfo>(call);
}

std::string Subscribe(CallContext& call) {
  const auto request = call.Read<SubTopic>();
  Require(!request.clientid().empty() && request.topic() == Topic_1);
  auto& info = call.player.Change<TopicInfo>();
  info.clear_topics();
  if (!request.un()) info.add_topics(request.topic());
  return ToJson(info);
}

// An offerwall reports finished offers to the server. None reports to this one, so nothing is ever due.
std::string ClaimOfferwall(CallContext&) { return R"({"tapjoy":"0"})"; }

constexpr CallRow kCalls[] = {
    {"rpc_client_token", RegisterToken},
    {"rpc_sub_topic", Subscribe},
    {"RpcTapJoyChange", ClaimOfferwall},
};

}  // namespace

SERVER_GROUP(.calls = kCalls);

}  // namespace localserver
