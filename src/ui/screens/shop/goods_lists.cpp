/*
 * Fills two grids of the shop tab with the same kind of cell: the day's goods come from the shop
 * record, gold or diamonds from the table rows of one store type. A refresh of the day's goods
 * runs from OnClickRefreshBtn, which may ask first, to RefreshShop, which plays a video and then
 * sends the request. RefreshShop does not call RefreshList itself.
 */
#include "ui/screens/shop/goods_lists.h"

#include "activity.pb.h"
#include "data/offers/ad_totals.h"
#include "data/shop/shop.h"
#include "framework/message_box.h"
#include "framework/tips.h"
#include "platform/channel_logic.h"
#include "shop.pb.h"
#include "tables/pass_tables.h"
#include "tables/shop_tables.h"
#include "ui/screens/shop/daily_shop_prefab.h"

REGISTER(DailyShop);
REGISTER(RefillShop);

namespace {

// A refresh would throw away what the first free slot still has to give.
bool FreeGoodsAreLeft(const proto::shop::DailyShop& shop) {
  // The first free slot decides alone, and later free ones are not looked at. Goods whose slot is
  // not in the table are skipped.
  for (auto& [position, goods] : InOrder(shop.shop_items())) {
    const auto slot = Utils::Table::Load<DRDailyShop>(goods.shop_id());
    if (slot && CurrencyOf(*slot) == 0) return ClaimsOf(goods, *Global<AdTotals>().AdTotalInfo).Left() > 0;
  }
  return false;
}

}  // namespace

void DailyShop::RefreshList() {
  const auto& record = Global<Shop>().ShopInfo;
  const proto::shop::DailyShop& shop = record->daily_shop();
  std::vector<DailyShopPrefabModel> models;
  // Goods without a table row get no cell. The model carries the record's entry in .daily, where
  // RefillShop fills .table instead.
  for (auto& [position, goods] : InOrder(shop.shop_items()))
    if (Utils::Table::Load<DRDailyShop>(goods.shop_id())) models.push_back({.daily = record.Part(&goods)});
  ShowGoods(*dailyshoplist, cell, std::move(models));
  SetObjActive(refreshBtn, shop.refresh_times() > 0);
  SetText(refreshTimes, "DailyShop_Free_Diamond_Times", shop.refresh_times());
  renewal->SetCountDown(Utils::TimeHelp::GetAfterDawnTime());
}

void DailyShop::OnClickRefreshBtn() {
  const proto::shop::DailyShop& shop = Global<Shop>().ShopInfo->daily_shop();
  if (shop.refresh_times() < 1) return;
  // With nothing free left there is nothing to lose, so the refresh starts without a question.
  // Otherwise it waits for the OK of the message box.
  if (!FreeGoodsAreLeft(shop)) return Spawn(RefreshShop());
  Utils::UI::OpenMsgBox({.OnOkEvent = {this, &DailyShop::RefreshShop},
                         .title = "Tips_Title",
                         .content = "Tips_DSRefresh_Desc",
                         .language = true});
}

Task<> DailyShop::RefreshShop() {
  constexpr auto kMainShop = int32_t(Const::TableDefine::ShopRspType::EquipShopType);
  // The video comes before the request: if it does not count as watched, the task ends here and no
  // refresh is asked for. The success tip likewise waits for BuyShop to report true.
  const bool watched = co_await ChannelLogic::PlayVedio("AdType_DailyShopRefresh");
  if (!watched) co_return;
  const bool refreshed = co_await Global<Shop>().BuyShop(proto::shop::REFRESH_TIEM, 0, kMainShop);
  if (refreshed) Utils::UI::OpenUITips("Tips_DSRefresh_Success", true);
}

void RefillShop::UpdateRefillShop() {
  std::vector<DailyShopPrefabModel> models;
  for (const DRShop* row : ShownRows(curtype)) models.push_back({.table = row});
  ShowGoods(*refilllist, cell, std::move(models));
}
