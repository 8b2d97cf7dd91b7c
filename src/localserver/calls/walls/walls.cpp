// The player's walls.
#include "localserver/records.h"
#include "tables/wall_tables.h"
#include "util/table.h"
#include "wall.pb.h"

namespace localserver {
namespace {

void Begin(CallContext& call) {
  const auto wall = Utils::Table::FindItem<DRWall>([](auto&) { return true; });
  if (auto* walls = wall ? call.player.New<proto::wall::RpcAllWall>() : nullptr) {
    auto& first = *walls->add_walls();
    first.set_id(wall->Id);
    first.set_level(1);
    first.set_isuse(true);
  }
}

constexpr CallRow kCalls[] = {
    {"rpc_all_wall", Record<proto::wall::RpcAllWall>},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = Begin, .early = true);

}  // namespace localserver
