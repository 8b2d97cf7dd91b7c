#pragma once
// The shop record: daily goods, gold, chapter gifts and the state of every draw pool. Screens listen to
// ShopInfo.Changed. The operations return false or null after a failure, which the player has been told.
#include "data/core/held.h"
#include "data/shop/draw_rules.h"
#include "framework/action.h"
#include "framework/enumerations/shop.h"
#include "util/table.h"

namespace proto::shop {
class DailyShopItem;
class ReqShop;
class RspGacha;
enum ShopAction : int;
}  // namespace proto::shop

using DrawAnswer = Shared<const proto::shop::RspGacha>;

class Shop : public Feature {
 public:
  Held<proto::shop::ShopInfo> ShopInfo;
  Action<> PopPrivilegePage;  // set when a box level was gained; the result screen runs it as it closes

  Shared<const proto::shop::GachaUnit> Pool(const DRShop& row) const;  // null when it does not run
  DrawCost PriceOf(const DRShop& row, int32_t count) const;            // with what the player has now
  bool HasTickets(const DRShop& row, int32_t count) const;  // they pay for the draws, which are left today
  bool GoodsAreDoubled() const;  // a festival gives twice what the daily shop sells

  // `id` is a gold row, a slot's position or a DRAdResource row; `shopType` a ShopRspType. Gold asked for as
  // `free` is refused when today's free claims are used up, which another device may have done.
  Task<bool> BuyShop(proto::shop::ShopAction action, int32_t id, int32_t shopType = 0, bool free = false);
  // Refused when another device has refreshed the goods.
  Task<bool> BuySlot(proto::shop::DailyShopItem shown);
  Task<bool> RefreshShopWhenTimeOver(Const::TableDefine::ShopRspType type = {});

  // Draws from a pool. The server pushes no award pop-up; the answer lists what was won.
  Task<DrawAnswer> PrcBuyEquipGacha(Row<DRShop> row, int32_t count, bool free = false);
  Task<bool> ReqReceiveGachaTimesAward(int32_t scheduleId, int32_t rewardId);
  Task<> ReqItemInfo();  // reads the whole bag again

  // ---- Unused: nothing in the game calls these. They do the same as BuyShop, or sell a pack that is priced
  // in diamonds or gold.
  Task<bool> PrcBuyShopLevel(int32_t shopId);
  Task<bool> PrcBuyShopGold(int32_t shopId);
  Task<bool> PrcBuyShopGems(int32_t shopId);
  Task<bool> RpcDailyShopInfo();
  Task<bool> PrcAdsDailyShop();
  Task<bool> PrcBuyDailyShop(int32_t position);

 private:
  Task<bool> AskShop(proto::shop::ReqShop request);
};
