// The exchange shops and gift packs of the lucky draw and the dragon treasure: four screens around one list.
// Everything here is paid with items.
#include "activity.pb.h"
#include "data/activities/dragon_treasure.h"
#include "data/activities/draw_activity.h"
#include "data/activities/lucky_draw.h"
#include "data/core/server_connection.h"
#include "data/player/price.h"
#include "data/player/rewards.h"
#include "framework/tips.h"
#include "tables/activity_shop_tables.h"
#include "tables/activity_tables.h"
#include "tables/draw_tables.h"
#include "ui/screens/activities/draw_widgets.h"
#include "ui/screens/shop/btn_show_item_info.h"
#include "ui/widgets/fill.h"
#include "ui/widgets/item_look.h"
#include "ui/widgets/reward_row.h"
#include "util/contains.h"

using Const::TableDefine::FestivalActivityType;

ENUM(DrawShopType, shop = 1, gift = 2);  // single goods, or named packs

struct DrawActivityShopData {
  int32_t tableID = 0;
  IntMap Item, PurchaseCost;
  int32_t limit = 0;       // shown when above 0
  bool unlimited = false;  // otherwise a limit below 1 means sold out
  std::string GiftName{};
};

// One row of goods or one pack.
class LuckyDrawShopItem : public Component {
 public:
  void RefreshData(DrawActivityShopData goods, DrawShopType type, Action<int32_t> buy);
  void SetBought(int32_t times);
  int32_t Id() const { return DrawShopData.tableID; }
  void OnClickBuyShop();

  Ref<DrawCostItem> CostItem;
  Ref<RewardRow> rewards;
  Ref<Label> GoodsName, remainCnt;
  Ref<Image> button;
  DESCRIBE(CostItem, rewards, GoodsName, remainCnt, button)
  ACTIONS(OnClickBuyShop)

 private:
  DrawActivityShopData DrawShopData;
  Action<int32_t> CallBack;
  bool IsCanBuy = false;
};
REGISTER(LuckyDrawShopItem);

// The list of goods, below the amounts that the player holds of their currencies.
class DrawActivityShop : public ComponentBase {
 public:
  struct Source {
    FestivalActivityType activity{};
    std::vector<DrawActivityShopData> goods;
    std::function<int32_t(int32_t id)> bought;
    std::function<Task<bool>(int32_t id)> buy;
  };
  void RefreshData(Source source);

  Prefab CostItem, ShopItem;  // without CostItem there is no row of currencies
  Ref<Object> CostItemParent, ShopItemParent;
  DrawShopType Type = DrawShopType::shop;
  DESCRIBE(CostItem, CostItemParent, ShopItem, ShopItemParent, Type)

 private:
  void ShowCurrencies();
  void ShowPurchases();
  Task<> LuckyShopBuy(int32_t id);

  Source source_;
};
REGISTER(DrawActivityShop);

// What the four screens share.
template <class Data>
class DrawShopScreen : public UIDisplay<Data> {
 public:
  void OnClickBackGround() override { this->CloseSelf(); }
  Ref<DrawActivityShop> DrawShop;
};

struct DataUILuckyDrawGift {};
using ControllerUILuckyDrawGift = EmptyController<DataUILuckyDrawGift>;

class UILuckyDrawGift : public DrawShopScreen<DataUILuckyDrawGift> {
 public:
  void OnInitDisplay() override;
  void OnDestoryDisplay() override { Global<LuckyDraw>().OnLuckyDrawCostItemChange.Raise(); }
  DESCRIBE(DrawShop)
};
SCREEN(UILuckyDrawGift);

struct DataUILuckyDrawShop {};
using ControllerUILuckyDrawShop = EmptyController<DataUILuckyDrawShop>;

class UILuckyDrawShop : public DrawShopScreen<DataUILuckyDrawShop> {
 public:
  void OnInitDisplay() override;
  DESCRIBE(DrawShop)
};
SCREEN(UILuckyDrawShop);

struct DataUIDragonTreasureGift {};
using ControllerUIDragonTreasureGift = EmptyController<DataUIDragonTreasureGift>;

class UIDragonTreasureGift : public DrawShopScreen<DataUIDragonTreasureGift> {
 public:
  void OnInitDisplay() override;
  DESCRIBE(DrawShop)
};
SCREEN(UIDragonTreasureGift);

struct DataUIDragonTreasureShop {};
using ControllerUIDragonTreasureShop = EmptyController<DataUIDragonTreasureShop>;

class UIDragonTreasureShop : public DrawShopScreen<DataUIDragonTreasureShop> {
 public:
  void OnInitDisplay() override;
  DESCRIBE(DrawShop)
};
SCREEN(UIDragonTreasureShop);

namespace {

template <class Shop>
std::vector<DrawActivityShopData> GoodsOf(int32_t content) {
  std::vector<DrawActivityShopData> goods;
  for (const Shop* row : Utils::Table::Group(&Shop::ActivityID, content))
    goods.push_back({row->Id, row->Item, row->PurchaseCost, row->limit});
  return goods;
}

template <class Gift>
std::vector<DrawActivityShopData> PacksOf() {
  std::vector<DrawActivityShopData> packs;
  for (const Gift& row : Utils::Table::LoadAll<Gift>())
    packs.push_back({row.Id, row.Item, row.PurchaseCost, row.limit, false, row.GiftName});
  return packs;
}

}  // namespace

void LuckyDrawShopItem::RefreshData(DrawActivityShopData goods, DrawShopType type, Action<int32_t> buy) {
  DrawShopData = std::move(goods);
  CallBack = std::move(buy);
  const bool pack = type == DrawShopType::gift;
  CostItem->Show(DrawShopData.PurchaseCost, pack ? "" : "×");
  if (pack) {
    rewards->Show(DrawShopData.Item);
    SetText(GoodsName, DrawShopData.GiftName);
  } else if (!DrawShopData.Item.empty()) {
    const auto& [id, count] = DrawShopData.Item.Last();
    rewards->Show({{id, count}});
    SetText(GoodsName, LookOf(id).name);
  }
}

void LuckyDrawShopItem::SetBought(int32_t times) {
  const int32_t left = std::max(0, DrawShopData.limit - times);
  IsCanBuy = DrawShopData.unlimited || left > 0;
  SetObjActive(remainCnt, DrawShopData.limit > 0);
  SetText(remainCnt, "UIGuild_26", left);
  button->grey = !IsCanBuy;
}

void LuckyDrawShopItem::OnClickBuyShop() {
  if (Global<Rewards>().JustClosed()) return;
  if (!IsCanBuy) return Utils::UI::OpenUITips("Tips_CountNotEnough", true);
  if (CanPayOrToast(DrawShopData.PurchaseCost)) CallBack(Id());
}

void DrawActivityShop::RefreshData(Source source) {
  source_ = std::move(source);
  Global<ServerConnection>().Renewed.Add(this, &DrawActivityShop::ShowPurchases);
  FillFrom<LuckyDrawShopItem>(*ShopItemParent, ShopItem, source_.goods, [this](auto& row, auto& goods) {
    row.RefreshData(goods, Type, {this, &DrawActivityShop::LuckyShopBuy});
  });
  ShowPurchases();
  if (CostItem) ShowCurrencies();
}

void DrawActivityShop::ShowCurrencies() {
  IntList currencies;
  for (const DrawActivityShopData& goods : source_.goods) {
    if (goods.PurchaseCost.empty()) continue;
    const int32_t currency = goods.PurchaseCost.begin()->first;
    if (!Contains(currencies, currency)) currencies.push_back(currency);
  }
  FillFrom<BtnShowItemInfo>(*CostItemParent, CostItem, currencies,
                            [](auto& held, int32_t id) { held.SetData(id); });
}

void DrawActivityShop::ShowPurchases() {
  for (auto* row : ShopItemParent->AllBelow<LuckyDrawShopItem>(true))
    row->SetBought(source_.bought(row->Id()));
}

Task<> DrawActivityShop::LuckyShopBuy(int32_t id) {
  if (!RequireRunning(DrawActivityOf(source_.activity).id > 0)) co_return;
  const bool bought = co_await source_.buy(id);
  if (bought) ShowPurchases();
}

void UILuckyDrawGift::OnInitDisplay() {
  auto packs = PacksOf<DRLuckyDrawGift>();
  for (DrawActivityShopData& pack : packs) pack.unlimited = pack.limit < 1;
  DrawShop->RefreshData(
      {FestivalActivityType::LuckyDraw, packs,
       [](int32_t id) { return TimesBought(Global<LuckyDraw>().LuckyDrawInfo->gifts(), id); },
       [](int32_t id) { return Global<LuckyDraw>().RpcLuckyDrawGiftBuy(id); }});
}

void UILuckyDrawShop::OnInitDisplay() {
  DrawShop->RefreshData(
      {FestivalActivityType::LuckyDraw, GoodsOf<DRLuckyDrawShop>(Global<LuckyDraw>().Activity().row->RelatId),
       [](int32_t id) { return TimesBought(Global<LuckyDraw>().LuckyDrawInfo->shops(), id); },
       [](int32_t id) { return Global<LuckyDraw>().RpcLuckyDrawShopBuy(id); }});
}

void UIDragonTreasureGift::OnInitDisplay() {
  DrawShop->RefreshData(
      {FestivalActivityType::DragonTreasure, PacksOf<DRDragonTreasureGift>(),
       [](int32_t id) { return TimesBought(Global<DragonTreasure>().DragonTreasureInfo->gifts(), id); },
       [](int32_t id) { return Global<DragonTreasure>().RpcDragonTreasureGiftBuy(id); }});
}

void UIDragonTreasureShop::OnInitDisplay() {
  DrawShop->RefreshData(
      {FestivalActivityType::DragonTreasure,
       GoodsOf<DRDragonTreasureShop>(Global<DragonTreasure>().Content()),
       [](int32_t id) { return TimesBought(Global<DragonTreasure>().DragonTreasureInfo->shops(), id); },
       [](int32_t id) { return Global<DragonTreasure>().RpcDragonTreasureShopBuy(id); }});
}
