// The guild shop: goods for guild coins, each with a daily limit and a guild level. Its second tab is the
// members' exchange board.
#include "data/player/price.h"
#include "data/player/rewards.h"
#include "guild.pb.h"
#include "platform/analytics.h"
#include "tables/guild_tables.h"
#include "ui/screens/guild/guild_exchange_board.h"
#include "ui/screens/guild/guild_widgets.h"
#include "ui/screens/shop/btn_show_item_info.h"
#include "ui/widgets/item_look.h"
#include "util/text.h"

struct GuildShopModel {
  Row<DRGuildShop> dRGuildShop;
  int32_t Buy_Cnt = 0;  // today
  Action<int32_t> Buy_CallBack;
};

// The button checks only the price; the server refuses what is locked or sold out.
class GuildShopItem : public OSAItem<GuildShopModel> {
 public:
  void UpdateViews() override {
    const DRGuildShop& row = *data->dRGuildShop;
    const auto [item, count] = *row.Item.begin();
    Goods->RefreshData(item, count);
    SetText(GoodsName, LookOf(item).name);
    const auto [currency, price] = *row.PurchaseCost.begin();
    SetItemIcon(CostIcon, currency);
    SetTextEx(CostNum, std::to_string(price));

    const int32_t left = std::max(0, row.DailyLimit - data->Buy_Cnt);
    SetText(LimitNum, "AdSkill_Count", Utils::String::Fraction(left, row.DailyLimit));
    Limit->SetActive(left == 0);
    Lock->SetActive(Global<Guild>().GuildInfo->level() < row.UnlockLevel);
    SetText(UnLockTips, "GuildLevelUnlock", row.UnlockLevel);
  }
  void OnClickBuy() {
    if (Global<Rewards>().JustClosed()) return;  // he goes on tapping where he has bought
    const DRGuildShop& row = *data->dRGuildShop;
    if (CanPayOrToast(row.PurchaseCost)) data->Buy_CallBack(row.Id);
  }

  Ref<ItemCommonPrefab> Goods;
  Ref<Label> GoodsName, LimitNum, UnLockTips, CostNum;
  Ref<Object> Lock, Limit;
  Ref<Image> CostIcon;
  DESCRIBE(Goods, GoodsName, LimitNum, UnLockTips, Lock, Limit, CostNum, CostIcon)
  ACTIONS(OnClickBuy)
};
CELL(GuildShopModel, GuildShopItem);

class GuildShop : public GameComponent {
 public:
  void OnClickShop() { RefreshPage(ShopPageType::shop); }
  void OnClickExChange() { RefreshPage(ShopPageType::exchange); }

  Ref<OSAGridAdapter> itemlist;
  Ref<BtnShowItemInfo> itemInfo;
  Ref<Object> ShopNode;
  Ref<GuildShopExchange> ExchangeNode;
  DESCRIBE(itemlist, itemInfo, ShopNode, ExchangeNode)
  ACTIONS(OnClickShop, OnClickExChange)

 private:
  enum class ShopPageType { shop, exchange };

  void CpnStart() override {
    ChannelLogic::SendShuShuPageEvent("12-9");
    Global<GuildMarket>().GuildShopInfo_New.Changed.Add(this, &GuildShop::UpdateItemlist);
    RefreshPage(ShopPageType::shop);
    InitShopData();
    ExchangeNode->InitData();
  }
  void RefreshPage(ShopPageType type) {
    ShopNode->SetActive(type == ShopPageType::shop);
    SetObjActive(ExchangeNode, type == ShopPageType::exchange);
  }
  // The currency on display is the price of the first goods.
  void InitShopData() {
    const auto goods = Utils::Table::LoadAll<DRGuildShop>();
    if (!goods.empty()) itemInfo->SetData(goods[0].PurchaseCost.begin()->first);
    UpdateItemlist();
  }
  void UpdateItemlist() {
    std::vector<GuildShopModel> cells;
    for (const auto& row : Utils::Table::LoadAll<DRGuildShop>())
      cells.push_back(
          {&row, Global<GuildMarket>().GetGoodsBuyCnt(row.Id), {this, &GuildShop::OnClickShopBuy}});
    itemlist->SetItems(std::move(cells));
  }
  void OnClickShopBuy(int32_t goodsId) { Spawn(Global<GuildMarket>().RpcGuildShopBuy(goodsId)); }
};
REGISTER(GuildShop);

struct DataUIGuildShop {};
using ControllerUIGuildShop = EmptyController<DataUIGuildShop>;

// Its template holds a GuildShop, which runs by itself.
class UIGuildShop : public UIDisplay<DataUIGuildShop> {
 public:
  void OnClickBackGround() override { CloseSelf(); }
  DESCRIBE()
};
SCREEN(UIGuildShop);
