// The guild shop: goods for guild coins, each with a daily limit and a guild level.
#include "data/guild/guild_market.h"
#include "data/player/price.h"
#include "guild.pb.h"
#include "platform/analytics.h"
#include "tables/guild_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/screens/common/tips.h"
#include "ui/screens/guild/guild_widgets.h"
#include "ui/screens/shop/btn_show_item_info.h"
#include "ui/widgets/item_look.h"

struct GuildShopModel {
  Row<DRGuildShop> row;
};

class GuildShopItem : public OSAItem<GuildShopModel> {
 public:
  void UpdateViews() override {
    const DRGuildShop& row = *data->row;
    const auto [item, count] = *row.Item.begin();
    Goods->RefreshData(item, count);
    SetText(GoodsName, LookOf(item).name);
    SetItemIcon(CostIcon, row.PurchaseCost.begin()->first);
    SetTextEx(CostNum, std::to_string(row.PurchaseCost.begin()->second));
    const int32_t left = std::max(0, row.DailyLimit - Global<GuildMarket>().GetGoodsBuyCnt(row.Id));
    const bool locked = Global<Guild>().GuildInfo->level() < row.UnlockLevel;
    SetText(LimitNum, locked ? "GuildLevelUnlock" : "PowerBuyRestDiamondTime",
            locked ? row.UnlockLevel : left);
    button->grey = locked || left == 0;
  }
  void OnClickBuy() {
    if (!CanPay(data->row->PurchaseCost)) return Utils::UI::OpenUITips("Tips_ItemCountNotEnough", true);
    Spawn(Global<GuildMarket>().RpcGuildShopBuy(data->row->Id));
  }

  Ref<ItemCommonPrefab> Goods;
  Ref<Label> GoodsName, LimitNum, CostNum;
  Ref<Image> CostIcon, button;
  DESCRIBE(Goods, GoodsName, LimitNum, CostNum, CostIcon, button)
  ACTIONS(OnClickBuy)
};
CELL(GuildShopModel, GuildShopItem);

struct DataUIGuildShop {};
using ControllerUIGuildShop = EmptyController<DataUIGuildShop>;

class UIGuildShop : public UIDisplay<DataUIGuildShop> {
 public:
  void OnInitDisplay() override {
    ChannelLogic::SendShuShuPageEvent("12-9");
    itemInfo->SetData(Const::GuildShopCostId);
    Global<GuildMarket>().GuildShopInfo_New.Changed.Add(this, &UIGuildShop::UpdateItemlist);
    UpdateItemlist();
  }

  Ref<OSAGridAdapter> itemlist;
  Ref<BtnShowItemInfo> itemInfo;
  DESCRIBE(itemlist, itemInfo)

 private:
  void UpdateItemlist() {
    std::vector<GuildShopModel> goods;
    for (const auto& row : Utils::Table::LoadAll<DRGuildShop>()) goods.push_back({&row});
    itemlist->SetItems(std::move(goods));
  }
};
SCREEN(UIGuildShop);
