// The player's progress through the main levels.
#include "localserver/records.h"
#include "user.pb.h"

namespace localserver {
namespace {

using proto::user::LevelInfo;

void Begin(CallContext& call) {
  if (auto* level = call.player.New<LevelInfo>()) level->set_level_now(1);
}

constexpr CallRow kCalls[] = {
    {"rpc_level_Info", Record<LevelInfo>},
};
constexpr StorageRow kStorage[] = {
    {"user", ListRecord<proto::user::LevelInfo>},
    {"user", ListRecord<proto::user::LevelRevive>},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .storage = kStorage, .begin = Begin, .early = true);

}  // namespace localserver
