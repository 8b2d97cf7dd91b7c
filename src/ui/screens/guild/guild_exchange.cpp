// The exchange board and, below it, the form for the player's own offer. A choice is an id with an amount;
// cells only show whether theirs is chosen.
#include "data/guild/guild_market.h"
#include "data/heroes/heroes.h"
#include "data/player/player_account.h"
#include "data/player/wallet.h"
#include "guild.pb.h"
#include "tables/hero_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/screens/common/message_box.h"
#include "ui/screens/common/tips.h"
#include "ui/screens/guild/guild_widgets.h"

using proto::guild::ExchangeSingleInfo;
using Utils::UI::OpenUITips;

struct GuildShopExchangeGoodsModel {
  ExchangeGoods goods;
  bool chosen = false;
  Action<> onTap;
};

class GuildShopExchangeGoods : public OSAItem<GuildShopExchangeGoodsModel> {
 public:
  void UpdateViews() override {
    Goods->RefreshData(data->goods.id, data->goods.num);
    Goods->IsReceive(data->chosen, false);
    Goods->CustomCallback = {*this, [this] { Action(data->onTap)(); }};
  }

  Ref<ItemCommonPrefab> Goods;
  DESCRIBE(Goods)
};
CELL(GuildShopExchangeGoodsModel, GuildShopExchangeGoods);

// One offer. The player taps the kind that he wants to get, then the button.
class GuildShopExchangeItem : public OSAItem<ExchangeSingleInfo> {
 public:
  void UpdateViews() override {
    SetTextEx(MemberName, Plain(data->name()));
    InGoods->RefreshData(data->goods_in().id(), data->goods_in().num());
    SetText(caption, IsOwn() ? "Guild_Withdraw" : "Guild_Exchange");
    Choose(data->goods_out_size() == 1 ? ExchangeGoods{data->goods_out(0).id(), data->goods_out(0).num()}
                                       : ExchangeGoods());
  }
  void OnClickExchange() {
    if (IsOwn()) return Spawn(Global<GuildMarket>().RpcGuildShopCancelExchange(data->id()));
    if (chosen_.id == 0) return OpenUITips("GuildExchange_SelecteGoods", true);
    Spawn(Global<GuildMarket>().RpcGuildShopExchangeGoods(data->id(), chosen_));
  }

  Ref<Label> MemberName, caption;
  Ref<ItemCommonPrefab> InGoods;
  Ref<OSAListAdapter> OutGoods;
  DESCRIBE(MemberName, caption, InGoods, OutGoods)
  ACTIONS(OnClickExchange)

 private:
  bool IsOwn() const { return data->id() == Global<PlayerAccount>().User->Id; }
  void Choose(ExchangeGoods chosen) {
    chosen_ = chosen;
    std::vector<GuildShopExchangeGoodsModel> kinds;
    for (const auto& kind : data->goods_out()) {
      const ExchangeGoods goods{kind.id(), kind.num()};
      kinds.push_back({goods, goods.id == chosen.id, {*this, [this, goods] { Choose(goods); }}});
    }
    OutGoods->SetItems(std::move(kinds));
  }

  ExchangeGoods chosen_;
};
CELL(ExchangeSingleInfo, GuildShopExchangeItem);

struct DataUIGuildShopExchange {};
using ControllerUIGuildShopExchange = EmptyController<DataUIGuildShopExchange>;

class UIGuildShopExchange : public UIDisplay<DataUIGuildShopExchange> {
 public:
  void OnInitDisplay() override {
    Global<GuildMarket>().GuildShopInfo_New.Changed.Add(this, &UIGuildShopExchange::UpdateBoard);
    UpdateBoard();
    GoodsInChoose(nullptr);
  }
  Task<> OnClickSend() {
    const auto& board = Global<GuildMarket>().GuildShopInfo_New->exchange();
    if (board.send_exchange_success()) co_return OpenUITips("guild_exchage_succcess", true);
    if (board.exchanges().contains(Global<PlayerAccount>().User->Id))
      co_return OpenUITips("guild_exchage_send_one", true);
    if (!wanted_) co_return OpenUITips("guild_exchage_select_one_goods_In", true);
    if (offered_.empty()) co_return OpenUITips("guild_exchage_select_four_goods_Out", true);
    const bool sent =
        co_await Global<GuildMarket>().RpcGuildShopSendExchangeGoods(offered_, ShardsOf(*wanted_));
    if (sent) GoodsInChoose(nullptr);
  }

  Ref<OSAListAdapter> offers, Items, ItemsOut;
  Ref<Label> In_Text, Out_Text;
  Ref<Object> NoExchange;
  DESCRIBE(offers, Items, ItemsOut, In_Text, Out_Text, NoExchange)
  ACTIONS(OnClickSend)

 private:
  static ExchangeGoods ShardsOf(const DRRole& hero) {
    return {ShardOf(hero), GetRoleRankExchangeAmount(hero)};
  }
  void UpdateBoard() {
    std::vector<ExchangeSingleInfo> rows;
    for (const auto& [id, offer] : InOrder(Global<GuildMarket>().GuildShopInfo_New->exchange().exchanges()))
      rows.push_back(offer);
    NoExchange->SetActive(rows.empty());
    offers->SetItems(std::move(rows));
  }
  void GoodsInChoose(const DRRole* hero) {
    wanted_ = hero == wanted_ ? nullptr : hero;
    offered_.clear();
    UpdateItems();
  }
  void GoodsOutChoose(ExchangeGoods goods) {
    const bool removed = std::erase_if(offered_, [&](ExchangeGoods kind) { return kind.id == goods.id; }) > 0;
    if (!removed && offered_.size() < kMaxOfferedKinds) offered_.push_back(goods);
    UpdateItems();
  }
  void UpdateItems() {
    std::vector<GuildShopExchangeGoodsModel> in, out;
    for (const DRRole* hero : TradedHeroes()) {
      if (!Global<Heroes>().IsUnlockRole(hero->Id)) continue;
      const ExchangeGoods goods = ShardsOf(*hero);
      in.push_back({goods, hero == wanted_, {*this, [this, hero] { GoodsInChoose(hero); }}});
      if (!wanted_ || hero == wanted_ || hero->Rank != wanted_->Rank ||
          Global<Wallet>().GetItemCount(goods.id) < goods.num)
        continue;
      out.push_back({goods,
                     std::ranges::count(offered_, goods.id, &ExchangeGoods::id) > 0,
                     {*this, [this, goods] { GoodsOutChoose(goods); }}});
    }
    Items->SetItems(std::move(in));
    ItemsOut->SetItems(std::move(out));
    SetText(In_Text, "UIGuild_23", wanted_ ? 1 : 0);
    SetText(Out_Text, "UIGuild_24", int32_t(offered_.size()));
  }

  const DRRole* wanted_ = nullptr;
  std::vector<ExchangeGoods> offered_;
};
SCREEN(UIGuildShopExchange);
