// The ruins.
#include "localserver/records.h"
#include "user.pb.h"

namespace localserver {
namespace {

using proto::user::RuinsInfo;

std::string ShowRuins(CallContext& call) {
  RuinsInfo ruins = call.player.Get<RuinsInfo>();
  ruins.mutable_season()->mutable_clientdata();
  return ToJson(ruins);
}

constexpr CallRow kCalls[] = {
    {"rpc_ruins_info", ShowRuins},
};

}  // namespace

SERVER_GROUP(.calls = kCalls);

}  // namespace localserver
