// The shop and the exchange shops.
#include "localserver/records.h"
#include "shop.pb.h"
#include "user.pb.h"

namespace localserver {
namespace {

using proto::user::UserInfo;

// The account record travels with the shop, since it replaces the client's.
std::string ShowShop(CallContext& call) {
  RefuseActs(call);
  proto::shop::RspShop answer;
  *answer.mutable_shop_info() = call.player.Get<proto::shop::ShopInfo>();
  *answer.mutable_user_info() = call.player.Get<UserInfo>();
  return ToJson(answer);
}

constexpr CallRow kCalls[] = {
    {"rpc_shop", ShowShop},
    {"rpc_vacuity_shop", AskFullRecord<proto::shop::RspVacuityShop>},
    {"rpc_crystal_shop", AskFullRecord<proto::shop::RspCrystalShop>},
    {"rpc_common_shop", AskFullRecord<proto::shop::CommonShopRes>},
};

}  // namespace

SERVER_GROUP(.calls = kCalls);

}  // namespace localserver
