#pragma once
// Shops that take a currency of their own.
#include <map>

#include "data/core/held.h"

namespace proto::shop {
class VacuityShop;
class CrystalShop;
class CommonShopInfo;
class CommonShopReq;
}  // namespace proto::shop

class ExchangeShops : public Feature {
 public:
  Held<proto::shop::VacuityShop> VacuityShopInfo;
  Held<proto::shop::CrystalShop> CrystalShopInfo;
  Held<proto::shop::CommonShopInfo> CommonShopInfo, GuildShopInfo;
  std::map<int32_t, Held<proto::shop::CommonShopInfo>> ActivityShopInfo;  // by activity type

  // Each stores the shop that the server returns. False after a failure, which has been reported.
  Task<bool> RepCostVacuityShop(int32_t position, int32_t num);
  Task<bool> RepCostCrystalShop(int32_t position, int32_t num);
  Task<bool> ReqCommonShopInfo(proto::shop::CommonShopReq request);
  Task<bool> ReqGuildShopInfo(proto::shop::CommonShopReq request);
  Task<bool> ReqActivityShopInfo(proto::shop::CommonShopReq request, int32_t activityType);
};
