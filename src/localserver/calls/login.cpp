// What a client asks while it logs in, as far as no file of its own answers it.
#include "activity.pb.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "localserver/records.h"
#include "shop.pb.h"
#include "tables/wall_tables.h"
#include "user.pb.h"
#include "util/table.h"
#include "wall.pb.h"

namespace localserver {
namespace {

using namespace proto::user;
namespace inventory = proto::inventory;

// Serves the calls of a client's login, mostly by turning the player's stored records into JSON. A
// few handlers build an answer of their own where a stored record alone will not do. Begin fills
// in the starting account, level, role and wall, and NewDay stamps the login time. LoginCalls
// joins the call table, the storage table and these two hooks into one Group.
std::string TellServerInfo(Visit& visit) {
  proto::user::ServerInfo info;
  info.set_server_time(visit.now);
  return ToJson(info);
}

// The account record travels with the shop, since it replaces the client's.
std::string ShowShop(Visit& visit) {
  RefuseActs(visit);
  proto::shop::RspShop answer;
  *answer.mutable_shop_info() = visit.player.Get<proto::shop::ShopInfo>();
  *answer.mutable_user_info() = visit.player.Get<UserInfo>();
  return ToJson(answer);
}

std::string ShowRuins(Visit& visit) {
  RuinsInfo ruins = visit.player.Get<RuinsInfo>();
  // Protobuf's mutable accessors create what is absent, so the answer holds a season even if none
  // was stored. It is done on a copy, which leaves the player's record as it was.
  ruins.mutable_season()->mutable_clientdata();
  return ToJson(ruins);
}

std::string ShowSevenDayRecharge(Visit& visit) {
  // Only the requested id is echoed. The other fields keep their defaults, and no record of the
  // player is read.
  RechargeSevenDayReward answer;
  answer.set_id(visit.Read<ReqRechargeSevenDayRewardInfo>().id());
  return ToJson(answer);
}

std::string ShowRoles(Visit& visit) {
  RefuseActs(visit);
  return Record<inventory::RoleList>(visit);
}

void Begin(Visit& visit) {
  Player& p = visit.player;
  // Each block fills a record only if New returns one, so a null result skips that block without
  // touching the others.
  if (auto* user = p.New<UserInfo>()) user->set_create_time(visit.now);
  if (auto* level = p.New<LevelInfo>()) level->set_level_now(1);
  if (auto* roles = p.New<inventory::RoleList>()) {
    const std::string id = std::to_string(Const::DefaultRoleID);
    // The map key and role_id hold the same id. Everything must be set on this entry before it is
    // copied into battle_roles, as later changes would not reach the copy.
    auto& hero = (*roles->mutable_list())[id];
    hero.set_role_id(id);
    hero.set_active(true);
    hero.set_battle(true);
    hero.set_level(1);
    *roles->add_battle_roles() = hero;
  }
  // The predicate accepts any row. With an empty table there is no wall, and New is then not
  // called, so no record without a wall is made.
  const auto wall = Utils::Table::FindItem<DRWall>([](auto&) { return true; });
  if (auto* walls = wall ? p.New<proto::wall::RpcAllWall>() : nullptr) {
    auto& first = *walls->add_walls();
    first.set_id(wall->Id);
    first.set_level(1);
    first.set_isuse(true);
  }
}

void NewDay(Visit& visit) { visit.player.Change<UserInfo>().set_login_time(visit.now); }

constexpr CallRow kCalls[] = {
    {"rpc_server_info", TellServerInfo},
    {"rpc_get_function_list", Record<FunctionList>},  // what operators change in the table of functions
    {"rpc_level_Info", Record<LevelInfo>},
    {"rpc_role_action", ShowRoles},
    {"rpc_all_wall", Record<proto::wall::RpcAllWall>},
    {"rpc_get_evolve", Record<EvolveData>},
    {"rpc_ruins_info", ShowRuins},
    {"rpc_shop", ShowShop},
    {"rpc_battle_pass", AskFullRecord<proto::activity::RspBattlePass>},
    {"rpc_season_pass", AskFullRecord<proto::activity::RspSeasonPass>},
    {"rpc_advertisement_total", AskFullRecord<proto::activity::RspAdvertisementTotal>},
    {"rpc_coiled_recharge", AskFullRecord<proto::activity::RspCoiledRecharge>},
    {"rpc_vacuity_shop", AskFullRecord<proto::shop::RspVacuityShop>},
    {"rpc_crystal_shop", AskFullRecord<proto::shop::RspCrystalShop>},
    {"rpc_common_shop", AskFullRecord<proto::shop::CommonShopRes>},
    {"rpc_recharge_seven_day_reward", ShowSevenDayRecharge},
};

// The name "user" repeats because each of its rows adds another record type. Chips are kept as
// pieces, hence ListPieces.
constexpr StorageRow kStorage[] = {
    {"user", ListRecord<GiftBags>},
    {"user", ListRecord<LevelInfo>},
    {"user", ListRecord<MonthCards>},
    {"user", ListRecord<UserInfo>},
    {"user", ListRecord<NoviceSign>},
    {"user", ListRecord<BuyGoodInfo>},
    {"user", ListRecord<UserFrunds>},
    {"user", ListRecord<LevelRevive>},
    {"user", ListRecord<EvolveData>},
    {"user", ListRecord<SignInAward>},
    {"user", ListRecord<inventory::RspPetAction>},
    {"MechaChip", ListPieces<inventory::MechaChip>},
};

}  // namespace

const Group& LoginCalls() {
  // Being static, the group outlives the call, so the returned reference stays valid.
  static constexpr Group group{.calls = kCalls, .storage = kStorage, .begin = Begin, .new_day = NewDay};
  return group;
}

}  // namespace localserver
