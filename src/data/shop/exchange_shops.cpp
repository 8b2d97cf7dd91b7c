#include "data/shop/exchange_shops.h"

#include "data/core/ask.h"
#include "shop.pb.h"

using namespace proto::shop;

namespace {

template <class Request>
Request PurchaseOf(ShopAction action, int32_t position, int32_t num) {
  Request request;
  request.set_action(action);
  request.set_extra(engine::WriteRecord(StringIntMap{{"pos", position}, {"num", num}}));
  return request;
}

Task<std::optional<CommonShopRes>> AskCommonShop(const CommonShopReq& request) {
  return Ask<CommonShopRes>({"rpc_common_shop", request, true});
}

}  // namespace

Task<bool> ExchangeShops::RepCostVacuityShop(int32_t position, int32_t num) {
  const auto request = PurchaseOf<ReqVacuityShop>(VACUITY_BUY, position, num);
  const auto answer = co_await Ask<RspVacuityShop>({"rpc_vacuity_shop", request, true});
  co_return answer&& VacuityShopInfo.Store(*answer);
}

Task<bool> ExchangeShops::RepCostCrystalShop(int32_t position, int32_t num) {
  const auto request = PurchaseOf<ReqCrystalShop>(CRYSTAL_BUY, position, num);
  const auto answer = co_await Ask<RspCrystalShop>({"rpc_crystal_shop", request, true});
  co_return answer&& CrystalShopInfo.Store(*answer);
}

Task<bool> ExchangeShops::ReqCommonShopInfo(CommonShopReq request) {
  const auto answer = co_await AskCommonShop(request);
  co_return answer&& CommonShopInfo.Store(*answer);
}

Task<bool> ExchangeShops::ReqGuildShopInfo(CommonShopReq request) {
  const auto answer = co_await AskCommonShop(request);
  co_return answer&& GuildShopInfo.Store(*answer);
}

Task<bool> ExchangeShops::ReqActivityShopInfo(CommonShopReq request, int32_t activityType) {
  const auto answer = co_await AskCommonShop(request);
  co_return answer&& ActivityShopInfo[activityType].Store(*answer);
}
