// Puts the player's offer together: the one kind of hero shards that he wants, and up to four kinds of the
// same rank that he would give for it.
#include "data/guild/guild_rules.h"
#include "data/heroes/heroes.h"
#include "data/player/player_account.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "framework/tips.h"
#include "guild.pb.h"
#include "tables/hero_tables.h"
#include "ui/screens/guild/guild_exchange_goods.h"
#include "util/contains.h"
#include "util/text.h"

namespace {

int32_t SendMaxCount() { return Const::GetTableConst(Const::TableDefine::ConstType::GuildEx_max_count); }
ExchangeGoods ShardsOf(const DRRole& hero) { return {ShardOf(hero), GetRoleRankExchangeAmount(hero)}; }

// The heroes whose shards the player can ask for: those that he owns.
std::vector<const DRRole*> GetAllRole_In() {
  auto heroes = TradedHeroes();
  std::erase_if(heroes, [](const DRRole* hero) { return !Global<Heroes>().IsUnlockRole(hero->Id); });
  return heroes;
}

// Those whose shards he can give for the wanted ones: of the same rank, and held in the needed amount.
std::vector<const DRRole*> GetAllRole_Out(int32_t wantedShard) {
  auto heroes = GetAllRole_In();
  const auto wanted =
      std::ranges::find(heroes, wantedShard, [](const DRRole* hero) { return ShardOf(*hero); });
  if (wanted == heroes.end()) return {};
  std::erase_if(heroes, [wantedShard, rank = (*wanted)->Rank](const DRRole* hero) {
    const ExchangeGoods shards = ShardsOf(*hero);
    return hero->Rank != rank || shards.id == wantedShard ||
           Global<Wallet>().GetItemCount(shards.id) < shards.num;
  });
  return heroes;
}

}  // namespace

struct DataUIGuildShopExchange {};
using ControllerUIGuildShopExchange = EmptyController<DataUIGuildShopExchange>;

class UIGuildShopExchange : public UIDisplay<DataUIGuildShopExchange> {
 public:
  void OnInitDisplay() override {
    Global<GuildMarket>().GuildShopInfo_New.Changed.Add(this, &UIGuildShopExchange::UpdateItems);
    UpdateItems();
  }
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickSend();

  Ref<Label> In_Text, Out_Text, Exchange_times;
  Ref<OSAGridAdapter> Items, ItemsOut;
  Ref<GuildShopExchangeGoods> Goods_In;                // the slot of the wanted kind
  std::vector<Ref<GuildShopExchangeGoods>> Goods_Out;  // those of the offered kinds
  Ref<Object> NothingToOffer;
  DESCRIBE(In_Text, Out_Text, Exchange_times, Items, ItemsOut, Goods_In, Goods_Out, NothingToOffer)
  ACTIONS(OnClickSend)

 private:
  void GoodsInChoose(ExchangeGoods goods);
  void GoodsOutChoose(ExchangeGoods goods);
  void UpdateItems();
  bool IsOffered(int32_t id) const { return Contains(OutCurDatas, id, &ExchangeGoods::id); }
  const char* SendFault() const;  // the text key of the first reason not to send, or null

  ExchangeGoods curData;                               // the wanted kind
  std::vector<ExchangeGoods> OutCurDatas;              // the offered kinds, in the order chosen
  std::array<ExchangeGoods, kMaxOfferedKinds> slots_;  // the same by slot; a removed kind leaves a gap
};
SCREEN(UIGuildShopExchange);

void UIGuildShopExchange::GoodsInChoose(ExchangeGoods goods) {
  curData = goods.id == curData.id ? ExchangeGoods() : goods;
  OutCurDatas.clear();
  slots_ = {};
  UpdateItems();
}

void UIGuildShopExchange::GoodsOutChoose(ExchangeGoods goods) {
  if (IsOffered(goods.id)) {
    std::erase_if(OutCurDatas, [&](ExchangeGoods kind) { return kind.id == goods.id; });
    *std::ranges::find(slots_, goods.id, &ExchangeGoods::id) = {};
  } else if (OutCurDatas.size() < kMaxOfferedKinds) {
    OutCurDatas.push_back(goods);
    *std::ranges::find(slots_, 0, &ExchangeGoods::id) = goods;
  }
  UpdateItems();
}

void UIGuildShopExchange::UpdateItems() {
  const Action<ExchangeGoods> chooseIn{this, &UIGuildShopExchange::GoodsInChoose};
  std::vector<GuildShopExchangeGoodsModel> wanted;
  for (const DRRole* hero : GetAllRole_In())
    wanted.push_back({ShardsOf(*hero), ShardOf(*hero) == curData.id, chooseIn});
  Items->SetItems(std::move(wanted));
  Goods_In->SetModel({curData, false, chooseIn});

  const Action<ExchangeGoods> chooseOut{this, &UIGuildShopExchange::GoodsOutChoose};
  std::vector<GuildShopExchangeGoodsModel> offered;
  for (const DRRole* hero : GetAllRole_Out(curData.id))
    offered.push_back({ShardsOf(*hero), IsOffered(ShardOf(*hero)), chooseOut});
  NothingToOffer->SetActive(offered.empty());
  ItemsOut->SetItems(std::move(offered));
  for (size_t i = 0; i < std::min(Goods_Out.size(), slots_.size()); ++i)
    Goods_Out[i]->SetModel({slots_[i], false, chooseOut});

  SetText(In_Text, "UIGuild_23", curData.id != 0 ? 1 : 0);
  SetText(Out_Text, "UIGuild_24", int32_t(OutCurDatas.size()));
  SetText(Exchange_times, "UIGuild_25",
          Utils::String::Fraction(Global<GuildMarket>().Board().send_cnt(), SendMaxCount()));
}

const char* UIGuildShopExchange::SendFault() const {
  const auto& board = Global<GuildMarket>().Board();
  if (board.send_exchange_success()) return "guild_exchage_succcess";
  if (board.exchanges().contains(Global<PlayerAccount>().User->Id)) return "guild_exchage_send_one";
  if (board.send_cnt() >= SendMaxCount()) return "Tips_CountNotEnough";
  if (curData.id == 0) return "guild_exchage_select_one_goods_In";
  return OutCurDatas.empty() ? "guild_exchage_select_four_goods_Out" : nullptr;
}

Task<> UIGuildShopExchange::OnClickSend() {
  if (const char* fault = SendFault()) co_return Utils::UI::OpenUITips(fault, true);
  const bool sent = co_await Global<GuildMarket>().RpcGuildShopSendExchangeGoods(OutCurDatas, curData);
  if (sent) CloseSelf();
}
