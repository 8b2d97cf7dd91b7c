/*
 * Parses JSON that arrives outside the features' own requests and stores it in the records that
 * those features hold, so listeners need not care where the data came from.
 */
#include "data/shop/readers.h"

#include "data/core/into.h"
#include "data/player/player_account.h"
#include "data/shop/exchange_shops.h"
#include "data/shop/shop.h"
#include "shop.pb.h"
#include "user.pb.h"

void Readers::ShopAnswer(const std::string& json) {
  const auto answer = FromJson<proto::shop::RspShop>(json);
  // One answer carries both the shop and the user data, so it is parsed once and stored twice.
  Global<Shop>().ShopInfo.Store(answer);
  Global<PlayerAccount>().UserInfo.Store(answer);
}
void Readers::VacuityShopInfoAnswer(const std::string& json) {
  Into<&ExchangeShops::VacuityShopInfo, proto::shop::RspVacuityShop>(json);
}
void Readers::CrystalShopInfoAnswer(const std::string& json) {
  Into<&ExchangeShops::CrystalShopInfo, proto::shop::RspCrystalShop>(json);
}
void Readers::ShopInfo(const std::string& json) { Into<&Shop::ShopInfo>(json); }
