#pragma once
// Shops that take a currency of their own: the void and crystal shops, the common shop, the guild's common
// shop and one shop for each running shop activity. VoidShopCost (ui/widgets/) buys from all of them.
#include <map>

#include "data/core/held.h"

namespace proto::shop {
class CommonShopInfo;
class CommonShopReq;
class CrystalShop;
class ReqCrystalShop;
class ReqVacuityShop;
class VacuityShop;
}  // namespace proto::shop

// Rows of DRActivityShop that belong to no activity.
inline constexpr int32_t kCommonShopId = 1001, kGuildCommonShopId = 3001;

class ExchangeShops : public Feature {
 public:
  Held<proto::shop::VacuityShop> VacuityShopInfo;
  Held<proto::shop::CrystalShop> CrystalShopInfo;
  Held<proto::shop::CommonShopInfo> CommonShopInfo, GuildShopInfo;
  std::map<int32_t, Held<proto::shop::CommonShopInfo>> ActivityShopInfo;  // by activity type

  // Null when no shop of this activity type has been loaded.
  Shared<const proto::shop::CommonShopInfo> GetActivityShop(int32_t activityType) const;

  // Each stores the shop that the server returns. False after a failure, which has been reported.
  Task<bool> RepCostVacuityShop(int32_t position, int32_t num);
  Task<bool> ReqCommonShopInfo(proto::shop::CommonShopReq request);
  Task<bool> ReqGuildShopInfo(proto::shop::CommonShopReq request);
  Task<bool> ReqActivityShopInfo(proto::shop::CommonShopReq request, int32_t activityType);

  // Loads the shops of all running activities, one after the other. Runs whenever the activity list arrives.
  Task<> InitActivitShopInfo();

  void Start() override;

  // ---- Unused: nothing in the game calls these
  Task<bool> UpdateVacuityShop();
  Task<bool> UpdateCrystalShop();
  Task<bool> RepCostCrystalShop(int32_t position, int32_t num);
  Task<bool> RepExchangeCrystal(StringList keepsakes);  // each "item id,count"
  Task<bool> InitCommonShopInfo();
  Task<bool> InitGuildShopInfo();

 private:
  Task<bool> RepVacuityShop(proto::shop::ReqVacuityShop request);
  Task<bool> RepCrystalShop(proto::shop::ReqCrystalShop request);
};
