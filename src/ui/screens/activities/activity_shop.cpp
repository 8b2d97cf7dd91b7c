// The page of an activity's exchange shop.
#include "data/shop/exchange_shops.h"
#include "engine/core/text.h"
#include "framework/tips.h"
#include "shop.pb.h"
#include "tables/activity_shop_tables.h"
#include "tables/activity_tables.h"
#include "ui/screens/activities/festival_activity_base.h"
#include "ui/screens/shop/btn_show_item_info.h"
#include "ui/widgets/shop_cells.h"
#include "ui/widgets/void_shop_cost.h"

using proto::shop::CommonShopGoodsInfo;
using Utils::Table::Load;

// Shows the goods of the shop that belongs to the activity's type. The list is built from the
// loaded shop and built again at each change; a tap on an item opens the cost panel, where the
// purchase goes on.
class ActivityShopInfo : public FestivalActivityBase {
 public:
  void Show() override;

  Ref<OSAGridAdapter> itemlist;
  Ref<VoidShopCost> costInfo;
  std::vector<Ref<BtnShowItemInfo>> iteminfo;
  DESCRIBE_MORE(FestivalActivityBase, itemlist, costInfo, iteminfo)

 private:
  void InitPage() override;
  void UpdateItemlist();
  void OnCostBtn(const CommonShopGoodsInfo& goods);
  Shared<const proto::shop::CommonShopInfo> Shop() const;  // null until it has been loaded
};
REGISTER(ActivityShopInfo);

Shared<const proto::shop::CommonShopInfo> ActivityShopInfo::Shop() const {
  return Global<ExchangeShops>().GetActivityShop(activityTable->ActivityType);
}

void ActivityShopInfo::InitPage() {
  const IntList& currencies = Load<DRActivityShop>(activityTable->RelatId)->ShowCost;
  // With 2 currencies and 3 cells, the third cell is hidden. Currencies beyond the number of cells
  // are not shown.
  for (size_t i = 0; i < iteminfo.size(); ++i) {
    SetObjActive(iteminfo[i], i < currencies.size());
    if (i < currencies.size()) iteminfo[i]->SetData(currencies[i]);
  }
  auto& shop = Global<ExchangeShops>().ActivityShopInfo[activityTable->ActivityType];
  shop.Changed.Add(this, &ActivityShopInfo::UpdateItemlist);
}

void ActivityShopInfo::Show() {
  FestivalActivityBase::Show();
  // A cost panel left open at the last visit is closed.
  SetObjActive(costInfo, false);
  // Before the shop has loaded this gives an empty list; the Changed handler fills it when the
  // answer arrives.
  UpdateItemlist();
  if (!Shop()) Spawn(Global<ExchangeShops>().InitActivitShopInfo());  // the answer at login was lost
}

void ActivityShopInfo::UpdateItemlist() {
  std::vector<HeroTowerShopModel> models;
  if (const auto shop = Shop())
    for (const auto& [id, goods] : InOrder(shop->goods()))
      models.push_back({{shop, &goods}, {this, &ActivityShopInfo::OnCostBtn}});
  itemlist->SetItems(std::move(models));
}

void ActivityShopInfo::OnCostBtn(const CommonShopGoodsInfo& goods) {
  // An id that is no number becomes 0. If no row is found, the tap does nothing.
  const auto row = Load<DRActivityGoods>(engine::ParseOr0(goods.id()));
  if (!row) return;
  // With a limit of 5, a player who has bought 4 gets the panel and one who has bought 5 gets the
  // tip.
  if (row->Lmt_Times - goods.buy_times() < 1) return Utils::UI::OpenUITips("Tips_Count_NotEnough", true);
  costInfo->SetGoodsData(goods, {}, Const::TableDefine::CommonShopType::Activity, activityTable);
}
