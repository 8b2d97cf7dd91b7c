// The player's walls. They are skins of one wall: all share its level and skill levels.
#include "data/walls/wall_rules.h"
#include "localserver/growth.h"
#include "tables/wall_tables.h"
#include "util/contains.h"
#include "wall.pb.h"

namespace localserver {
namespace {

using namespace proto::wall;

bool Owns(const WallData& wall, int32_t id) { return Contains(wall.unlock(), id); }

// A new player uses the first wall, and so does one whose wall an update has removed.
void Begin(CallContext& call) {
  const auto rows = Utils::Table::LoadAll<DRWall>();
  // Nothing changes while the wall in use still has its row. Otherwise the first row of the table
  // takes its place.
  if (rows.empty() || Utils::Table::Load<DRWall>(call.player.Get<WallData>().use())) return;
  auto& wall = call.player.Change<WallData>();
  wall.set_use(rows.front().Id);
  if (!Owns(wall, wall.use())) wall.add_unlock(wall.use());
  // Raises the 0 of a new player to 1 and leaves a level already reached, such as 12, as it is.
  wall.set_level(std::max(wall.level(), 1));
}

// Only the id and the use mark differ between walls; level and skills come from the shared record.
WallInfo InfoOf(const WallData& wall, int32_t id) {
  WallInfo info;
  info.set_id(id);
  info.set_level(wall.level());
  info.set_isuse(id == wall.use());
  *info.mutable_skills() = wall.skills();
  return info;
}

std::string ShowWalls(CallContext& call) {
  const auto& wall = call.player.Get<WallData>();
  RpcAllWall answer;
  for (int32_t id : wall.unlock()) *answer.add_walls() = InfoOf(wall, id);
  return ToJson(answer);
}

std::string Upgrade(CallContext& call) {
  auto& wall = call.player.Change<WallData>();
  // The id is only checked for ownership. The shared level rises whichever wall was named, and the
  // answer describes the wall in use.
  Require(Owns(wall, call.Read<RpcWallUpGrade>().id()));
  PayStep(call, WallLevelUpPrice(wall.level()), "WallUpgrade");
  wall.set_level(wall.level() + 1);
  return ToJson(InfoOf(wall, wall.use()));
}

std::string Use(CallContext& call) {
  const DRWall& row = RowOf<DRWall>(call.Read<RpcUseWall>().id());
  auto& wall = call.player.Change<WallData>();
  // Only the first use costs something. An owned wall is neither paid for nor added to the list
  // again.
  if (!Owns(wall, row.Id)) {
    PayStep(call, row.UnlockItemCost, "WallUnlock");
    wall.add_unlock(row.Id);
  }
  wall.set_use(row.Id);
  return ToJson(InfoOf(wall, row.Id));
}

std::string UpgradeSkill(CallContext& call) {
  const DRWallSkill& skill = RowOf<DRWallSkill>(call.Read<RpcWallSkillUpGrade>().skillid());
  auto& wall = call.player.Change<WallData>();
  Require(WallSkillsAt(wall.level()).Has(skill.Id), errors::PreNotFinish);
  // insert leaves an existing level alone and enters 1 for a skill not raised before. The first
  // upgrade thus pays the price at level 1 and ends at 2. `level` refers into the map, so the
  // increment is stored.
  int32_t& level = wall.mutable_skills()->insert({skill.Id, 1}).first->second;
  PayStep(call, WallSkillUpPrice(skill, level), "WallSkillUpgrade");
  ++level;
  return ToJson(InfoOf(wall, wall.use()));
}

constexpr CallRow kCalls[] = {
    {"rpc_all_wall", ShowWalls},
    {"rpc_wall_upgrade", Upgrade},
    {"rpc_use_wall", Use},
    {"rpc_wall_skill_upgrade", UpgradeSkill},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = Begin, .early = true);

}  // namespace localserver
