// The hero roster.
#include "framework/constants.h"
#include "inventory.pb.h"
#include "localserver/records.h"

namespace localserver {
namespace {

namespace inventory = proto::inventory;

std::string ShowRoles(CallContext& call) {
  RefuseActs(call);
  return Record<inventory::RoleList>(call);
}

void Begin(CallContext& call) {
  if (auto* roles = call.player.New<inventory::RoleList>()) {
    const std::string id = std::to_string(Const::DefaultRoleID);
    auto& hero = (*roles->mutable_list())[id];
    hero.set_role_id(id);
    hero.set_active(true);
    hero.set_battle(true);
    hero.set_level(1);
    *roles->add_battle_roles() = hero;
  }
}

constexpr CallRow kCalls[] = {
    {"rpc_role_action", ShowRoles},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = Begin, .early = true);

}  // namespace localserver
