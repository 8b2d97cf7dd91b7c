// A shop cell of the ruins: capsules for the run's coins.
#include "data/challenges/ruins.h"
#include "data/challenges/ruins_rules.h"
#include "framework/tips.h"
#include "tables/ruins_mode_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/screens/challenges/ruins_capsule.h"
#include "ui/screens/challenges/ruins_screens.h"
#include "ui/widgets/fill.h"
#include "user.pb.h"
#include "util/contains.h"

class UIExploreShopItem : public ComponentBase {
 public:
  void SetView(Row<DRExploreCapsule> item, int32_t cellPosId, bool bought);
  void ShowRoom();  // greys the button when the bag has none for it
  Task<> OnClickBuy();

  Ref<ExploreCommonCapsule> icon;
  Ref<Image> buyBtn;
  Ref<Label> picle;  // the price
  Ref<Object> alreadyFlag;
  DESCRIBE(icon, buyBtn, picle, alreadyFlag)
  ACTIONS(OnClickBuy)

 private:
  Row<DRExploreCapsule> _item;
  int32_t _cellPosId = 0;
};
REGISTER(UIExploreShopItem);

void UIExploreShopItem::SetView(Row<DRExploreCapsule> item, int32_t cellPosId, bool bought) {
  _item = item;
  _cellPosId = cellPosId;
  icon->SetView(*item);
  SetTextEx(picle, std::to_string(item->Price));
  SetObjActive(alreadyFlag, bought);
  ShowRoom();
}

void UIExploreShopItem::ShowRoom() {
  buyBtn->grey = !ruins::FitsInBag(Global<Ruins>().ruinsInfo->season().baginfo(), *_item);
}

Task<> UIExploreShopItem::OnClickBuy() {
  if (alreadyFlag->Active()) co_return;
  if (const auto& bag = Global<Ruins>().ruinsInfo->season().baginfo(); !ruins::FitsInBag(bag, *_item))
    co_return ShowLimitTips(*_item, bag);
  if (Global<Ruins>().ruinsInfo->explorecoin() < _item->Price)
    co_return Utils::UI::OpenUITips("UIExplore_Tips_1", true);
  const bool bought = co_await Global<Ruins>().RpcRuinsShopBuy(_item->Id, _cellPosId);
  if (!bought) co_return;
  SetObjActive(alreadyFlag, true);
  for (auto* item : object().parent()->AllBelow<UIExploreShopItem>()) item->ShowRoom();
  ResetRuinsMap();
}

using ControllerUIExploreShop = CopyController<DataUIExploreShop, DataUIExploreShop>;

class UIExploreShop : public UIDisplay<DataUIExploreShop> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnRenewed() override { RefreshView(); }
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickRefreshShop();
  Task<> OnClickOver();
  void OnClickBag() { Utils::UI::OpenUI("UIExploreBackpack"); }

  Ref<CountdownCommon> countDownTime;
  Ref<Label> refreshPrice;
  Ref<Object> itemRoot;
  Prefab itemTemplate;
  DESCRIBE(countDownTime, refreshPrice, itemRoot, itemTemplate)
  ACTIONS(OnClickRefreshShop, OnClickOver, OnClickBag)
};
SCREEN(UIExploreShop, [] { return DataUIExploreShop{.cellPosId = 17}; });

void UIExploreShop::OnRefreshView(const std::any&) {
  const int32_t position = DisplayData->cellPosId;
  const auto cell = Global<Ruins>().FindByPos(position);
  if (!cell || IsCellDone(position)) return CloseSelf();
  const auto& shop = cell->shopcelldata();
  countDownTime->SetCountDown(Global<Ruins>().ruinsInfo->staticinfo().endtime());
  SetTextEx(refreshPrice, std::to_string(shop.refreshcost()));
  FillFrom<UIExploreShopItem>(*itemRoot, itemTemplate, shop.ids(), [&](auto& item, int32_t id) {
    item.SetView(Utils::Table::Load<DRExploreCapsule>(id), position, Contains(shop.purchasedids(), id));
  });
}

Task<> UIExploreShop::OnClickRefreshShop() {
  const bool refreshed = co_await Global<Ruins>().RpcRuinsShopRefresh(DisplayData->cellPosId);
  if (refreshed) RefreshView();
}

Task<> UIExploreShop::OnClickOver() {
  const bool left = co_await Global<Ruins>().RpcRuinsShopBuy(0, DisplayData->cellPosId);
  if (!left) co_return;
  ResetRuinsMap();
  CloseSelf();
}
