/*
 * Draws the standing offers as rows and turns a tap on one into cancelling the player's own offer
 * or opening the panel for another member's. GuildShopExchange subscribes to the held board, and
 * each change rebuilds the rows and counters, then lets the panel check its offer. A row hands
 * back just the poster's id, so the offer is looked up anew on the tap. The panel holds that offer
 * and the chosen kind until the player confirms.
 */
#include "ui/screens/guild/guild_exchange_board.h"

#include "data/player/player_account.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "framework/tips.h"
#include "guild.pb.h"
#include "ui/framework/player_face.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/widgets/fill.h"
#include "ui/widgets/reward_row.h"
#include "util/text.h"

REGISTER(GuildShopExchangePanel);
REGISTER(GuildShopExchange);

using proto::guild::ExchangeData;
using proto::guild::ExchangeSingleInfo;
using Utils::String::Fraction;
using Utils::UI::OpenUITips;

namespace {

bool IsPlayer(const std::string& userId) { return userId == Global<PlayerAccount>().User->Id; }
int32_t TakesPerDay() { return Const::GetTableConst(Const::TableDefine::ConstType::GuildEx_Other_Amount); }
ExchangeGoods GoodsOf(const ExchangeData& kind) { return {kind.id(), kind.num()}; }

}  // namespace

struct GuildShopExchangeModel {
  ExchangeSingleInfo Info;
  Action<std::string> CallBack;  // gets the poster's user id
};

class GuildShopExchangeItem : public OSAItem<GuildShopExchangeModel> {
 public:
  void UpdateViews() override {
    const ExchangeSingleInfo& offer = data->Info;
    SetTextEx(MemberName, Plain(IsPlayer(offer.id()) ? ShownPlayerName() : offer.name()));
    InGoods->RefreshData(offer.goods_in().id(), offer.goods_in().num());
    IntMap offered;
    for (const auto& kind : offer.goods_out()) offered.Add(kind.id(), kind.num());
    OutGoods->Show(offered);
    SetObjActive(ExchangeButton, !IsPlayer(offer.id()));
    // At the limit the button stays visible but gets the state false: with 3 takes allowed and 3
    // used, 3 < 3 fails.
    ExchangeButton->SetButtonState(Global<GuildMarket>().Board().exchange_cnt() < TakesPerDay());
    CancelButton->SetActive(IsPlayer(offer.id()));
  }
  // Both buttons send the same id. OnClickExchageOrCancel tells the two cases apart by asking
  // whether the poster is the player.
  void OnClickExchange() { data->CallBack(data->Info.id()); }
  void OnClickCancel() { data->CallBack(data->Info.id()); }

  Ref<Label> MemberName;
  Ref<ItemCommonPrefab> InGoods;
  Ref<RewardRow> OutGoods;
  Ref<UILogicButton> ExchangeButton;
  Ref<Object> CancelButton;
  DESCRIBE(MemberName, InGoods, OutGoods, ExchangeButton, CancelButton)
  ACTIONS(OnClickExchange, OnClickCancel)
};
CELL(GuildShopExchangeModel, GuildShopExchangeItem);

// A choice made for another offer must not carry over.
void GuildShopExchangePanel::InitData(Shared<const ExchangeSingleInfo> offer) {
  Show();
  Info = std::move(offer);
  SelfOutGoods->RefreshData(Info->goods_in().id(), Info->goods_in().num());
  // A single kind is chosen at once, while several leave id 0, which OnClickExchageOK refuses
  // until the player picks one.
  ChooseGoods(Info->goods_out_size() == 1 ? GoodsOf(Info->goods_out(0)) : ExchangeGoods());
}

void GuildShopExchangePanel::CloseWhenOfferIsGone() {
  if (!Info) return;
  const auto* standing = ::Find(Global<GuildMarket>().Board().exchanges(), Info->id());
  // The whole content is compared, since a new offer from the same poster has the same id. If he
  // replaces a wish for kind 101 with one for 102, the lookup succeeds but the JSON differs, and
  // the panel closes.
  if (!standing || ToJson(*standing) != ToJson(*Info)) Hide();
}

// The kind comes by value because refilling the cells replaces the models, among them the one
// whose tap led here.
void GuildShopExchangePanel::ChooseGoods(ExchangeGoods goods) {
  SelectedData = goods;
  FillFrom<GuildShopExchangeGoods>(
      *SelfInGoodsTempParent, SelfInGoodsTemp, Info->goods_out(), [&](auto& cell, const ExchangeData& kind) {
        cell.SetModel({GoodsOf(kind), kind.id() == goods.id, {this, &GuildShopExchangePanel::ChooseGoods}});
      });
}

Task<> GuildShopExchangePanel::OnClickExchageOK() {
  // Tested again on confirming, as the count may have risen since the row was drawn.
  if (Global<GuildMarket>().Board().exchange_cnt() >= TakesPerDay())
    co_return OpenUITips("Tips_CountNotEnough", true);
  if (SelectedData.id == 0) co_return OpenUITips("GuildExchange_SelecteGoods", true);
  const bool done = co_await Global<GuildMarket>().RpcGuildShopExchangeGoods(Info->id(), SelectedData);
  if (done) Hide();
}

void GuildShopExchange::InitData() {
  Global<GuildMarket>().GuildShopInfo_New.Changed.Add(this, &GuildShopExchange::UpdateItems);
  UpdateItems();
}

void GuildShopExchange::UpdateItems() {
  const auto& board = Global<GuildMarket>().Board();
  std::vector<GuildShopExchangeModel> rows;
  // Protobuf maps have no fixed order of iteration; walking this one directly could make rows
  // change places between updates.
  for (const auto& [id, offer] : InOrder(board.exchanges()))
    rows.push_back({offer, {this, &GuildShopExchange::OnClickExchageOrCancel}});
  NoExchange->SetActive(rows.empty());
  itemlist->SetItems(std::move(rows));
  SetText(Desc1, "UIGuild_63", Fraction(board.send_exchange_success() ? 1 : 0, 1));
  SetText(Desc2, "UIGuild_64", Fraction(board.exchange_cnt(), TakesPerDay()));
  ExchangePanel->CloseWhenOfferIsGone();
}

void GuildShopExchange::OnClickExchageOrCancel(std::string posterId) {
  auto& market = Global<GuildMarket>();
  if (IsPlayer(posterId)) return Spawn(market.RpcGuildShopCancelExchange(posterId));
  // The offer may have left the board since the row was drawn; then nothing opens.
  if (const auto* offer = ::Find(market.Board().exchanges(), posterId))
    ExchangePanel->InitData(market.GuildShopInfo_New.Part(offer));
}
