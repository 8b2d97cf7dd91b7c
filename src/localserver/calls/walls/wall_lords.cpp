// Wall lords: activating, fielding and raising their class.
#include "data/heroes/hero_values.h"
#include "data/walls/wall_rules.h"
#include "inventory.pb.h"
#include "localserver/growth.h"
#include "localserver/heroes.h"
#include "localserver/records.h"
#include "tables/accessory_tables.h"
#include "util/contains.h"

namespace localserver {
namespace {

using namespace proto::inventory;

auto& Lords(CallContext& call) { return *call.player.Change<RpcAllWallLord>().mutable_lords(); }

WallLord* FindLord(CallContext& call, int32_t id) { return FindIn(Lords(call), id, &WallLord::id); }

// An id without a table row is BadInput, while a known lord that the player lacks is PreNotFinish.
// A lord whose row is gone can therefore be neither fielded nor raised, even if he is still in the
// list.
WallLord& ActiveLord(CallContext& call, int32_t id) {
  WallLord* lord = FindLord(call, RowOf<DRCityLord>(id).Id);
  Require(lord, errors::PreNotFinish);
  return *lord;
}

// The caller has to make sure that the lord is not in the list yet. He starts off the wall, as
// isbattle is not set here.
WallLord& AddLord(CallContext& call, int32_t id) {
  WallLord& lord = *Lords(call).Add();
  lord.set_id(id);
  lord.set_classlevel(1);
  lord.set_isactive(true);
  return lord;
}

// The default lord guards the wall of a new player, and of one whose lord an update has removed.
void Begin(CallContext& call) {
  const auto guards = [](const WallLord& lord) {
    return lord.isbattle() && Utils::Table::Load<DRCityLord>(lord.id());
  };
  const auto first = DefaultWallLord();
  if (!first || std::ranges::any_of(call.player.Get<RpcAllWallLord>().lords(), guards)) return;
  // A lord without a table row may still be marked as fielded, so all marks are cleared before the
  // default lord gets his.
  for (WallLord& lord : Lords(call)) lord.set_isbattle(false);
  // A default lord already owned is used again, which keeps his class and avoids a second entry.
  WallLord* owned = FindLord(call, first->Id);
  (owned ? *owned : AddLord(call, first->Id)).set_isbattle(true);
}

std::string Activate(CallContext& call) {
  const DRCityLord& row = RowOf<DRCityLord>(call.Read<RpcWallLordActive>().id());
  Require(!FindLord(call, row.Id), errors::AlreadyRecieved);
  // Activating costs the price of class 1, the class that AddLord then sets.
  PayStep(call, LordClassPrice(row, 1), "WallLord");
  return ToJson(AddLord(call, row.Id));
}

std::string Field(CallContext& call) {
  const WallLord& chosen = ActiveLord(call, call.Read<RpcWallLordBattle>().id());
  // `chosen` refers into this same list, so comparing addresses marks him and clears all others in
  // one pass.
  for (WallLord& lord : Lords(call)) lord.set_isbattle(&lord == &chosen);
  return ToJson(chosen);
}

std::string RaiseClass(CallContext& call) {
  WallLord& lord = ActiveLord(call, call.Read<RpcWallLordUpClassLv>().id());
  // The price is that of the class to be reached: a lord of class 2 pays for class 3. The class
  // rises only after the payment.
  PayStep(call, LordClassPrice(RowOf<DRCityLord>(lord.id()), lord.classlevel() + 1), "WallLord");
  lord.set_classlevel(lord.classlevel() + 1);
  return ToJson(lord);
}

constexpr CallRow kCalls[] = {
    {"rpc_all_wall_lord", Record<RpcAllWallLord>},
    {"rpc_wall_lord_actice", Activate},
    {"rpc_wall_lord_battle", Field},
    {"rpc_wall_lord_up_class_lv", RaiseClass},
};

}  // namespace

// Gives the values of the first fielded lord that still has a table row, at his present class, and
// an empty map if there is none.
IntFloatMap WallLordSkillValues(CallContext& call) {
  for (const WallLord& lord : call.player.Get<RpcAllWallLord>().lords())
    if (const auto row = Utils::Table::Load<DRCityLord>(lord.id()); row && lord.isbattle())
      return SumSkillValues(LordSkills(*row, lord.classlevel()));
  return {};
}

SERVER_GROUP(.calls = kCalls, .begin = Begin, .early = true);

}  // namespace localserver
