// The developer console's calls, as far as they need no private record of an area.
#include "inventory.pb.h"
#include "localserver/calls/equipment/inventory.h"
#include "localserver/checks.h"
#include "localserver/wallet.h"
#include "user.pb.h"

namespace localserver {
namespace {

std::string AddGoods(CallContext& call) {
  RequireDeveloper();
  IntMap goods;
  for (const auto& [id, count] : PayloadTexts(call)) goods.Set(ParseNumber(id), ParseNumber(count));
  Grant(call, goods, "GM");
  return "{}";
}

// Settlements are not checked for plausibility, so there is nothing to note beyond the permission.
std::string AllowCheatedPass(CallContext& call) {
  RequireDeveloper();
  Require(!call.payload.empty() && call.payload == call.player.Get<proto::user::LevelRevive>().seed(),
          errors::LevelSeedError);
  return "{}";
}

// Leaves one piece.
std::string DeleteEquipment(CallContext& call) {
  RequireDeveloper();
  Inventory inventory(call, "GM");
  while (inventory.All().size() > 1) inventory.Remove(std::string(inventory.All().begin()->first));
  inventory.Finish();
  return "{}";
}

constexpr CallRow kCalls[] = {
    {"rpc_add_money", AddGoods},
    {"rpc_level_cheating", AllowCheatedPass},
    {"rpc_del_equip", DeleteEquipment},
};

}  // namespace

SERVER_GROUP(.calls = kCalls);

}  // namespace localserver
