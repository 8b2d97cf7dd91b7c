// The account record, the server's clock and the operator's changes to the function table.
#include "localserver/records.h"
#include "user.pb.h"

namespace localserver {
namespace {

using proto::user::FunctionList;
using proto::user::UserInfo;

std::string TellServerInfo(CallContext& call) {
  proto::user::ServerInfo info;
  info.set_server_time(call.now);
  return ToJson(info);
}

void Begin(CallContext& call) {
  if (auto* user = call.player.New<UserInfo>()) user->set_create_time(call.now);
}

void NewDay(CallContext& call) { call.player.Change<UserInfo>().set_login_time(call.now); }

constexpr CallRow kCalls[] = {
    {"rpc_server_info", TellServerInfo},
    {"rpc_get_function_list", Record<FunctionList>},
};
constexpr StorageRow kStorage[] = {
    {"user", ListRecord<proto::user::UserInfo>},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .storage = kStorage, .begin = Begin, .new_day = NewDay, .early = true);

}  // namespace localserver
