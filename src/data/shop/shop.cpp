#include "data/shop/shop.h"

#include "data/core/ask.h"
#include "data/player/player_account.h"
#include "shop.pb.h"
#include "user.pb.h"

Task<bool> Shop::BuyShop(proto::shop::ShopAction action, int32_t id, int32_t shopType) {
  proto::shop::ReqShop request;
  request.set_action(action);
  request.set_shop_type(shopType);
  if (id > 0) request.set_extra(std::to_string(id));
  const auto answer = co_await Ask<proto::shop::RspShop>({"rpc_shop", request, true});
  if (!answer) co_return false;
  Global<PlayerAccount>().UserInfo.Store(*answer);
  ShopInfo.Store(*answer);
  co_return true;
}
