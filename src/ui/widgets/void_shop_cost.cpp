/*
 * Fills and runs the panel for buying several pieces of one offer. Each Set method turns its own
 * kind of shop entry, or a vote, into a QuantityOffer whose `buy` sends the matching request, and
 * passes it to Open. From there on the panel knows only the offer: the buttons change the count,
 * and OnCostBtn checks stock and money, awaits `buy`, then updates the page and closes.
 */
#include "ui/widgets/void_shop_cost.h"

#include "activity.pb.h"
#include "data/activities/cards_and_votes.h"
#include "data/core/server_connection.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "data/shop/exchange_shops.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "shop.pb.h"
#include "tables/activity_shop_tables.h"
#include "tables/activity_tables.h"
#include "ui/framework/text_extend.h"
#include "ui/widgets/item_look.h"
#include "util/busy_scope.h"
#include "util/scene_objects.h"
#include "util/text.h"
#include "util/time_help.h"

REGISTER(VoidShopCost);

using Const::TableDefine::CommonShopType;
using TextExtend::SetTextEx;
using Utils::Table::Load;

namespace {

// Of several goods the last one that has a row is shown.
template <class Map>
QuantityOffer OfferOfGoods(const Map& items) {
  // With no known goods the defaults stay: goods 0, amount 1.
  QuantityOffer offer;
  for (auto& [key, amount] : InOrder(items)) {
    if (!LookOf(engine::ParseOr0(key)).row) continue;
    offer.goods = engine::ParseOr0(key);
    offer.amount = amount;
  }
  return offer;
}

// Shared by the void and crystal shops, whose entries have the same fields. The caller must still
// add `buy`, because the request differs.
template <class ShopItem>
QuantityOffer OfferOfSlot(const ShopItem& info, int32_t currency, Action<> updatePage) {
  QuantityOffer offer = OfferOfGoods(info.item());
  offer.currency = currency;
  offer.price = info.price();
  offer.limit = info.limit_times();
  offer.left = info.limit_times() - info.buy_times();
  offer.updatePage = std::move(updatePage);
  return offer;
}

Task<bool> BuyGoods(CommonShopType type, Row<DRActivityList> activity, std::string id, int32_t count) {
  proto::shop::CommonShopReq request;
  request.set_action(proto::shop::COMMONSHOP_BUY);
  // The server gets the goods and the count as one text: 3 pieces of goods 12 are sent as "12,3".
  request.set_extra(id + "," + std::to_string(count));
  auto& shops = Global<ExchangeShops>();
  if (type == CommonShopType::Hero) co_return co_await shops.ReqCommonShopInfo(request);
  if (type == CommonShopType::Guild) co_return co_await shops.ReqGuildShopInfo(request);
  // Every type other than Hero and Guild ends here and reads the activity's row, so callers must
  // pass an activity for it.
  const bool bought = co_await shops.ReqActivityShopInfo(request, activity->ActivityType);
  if (!bought) co_return false;
  UpdateRedHot(RedDotType::FestivalActivity);
  ChannelLogic::SendShuShuEvent("gacha_shop", {{"shop_item_id", id}, {"shop_num", std::to_string(count)}});
  co_return true;
}

bool VoteIsOpen(const DRActivityVote& vote) {
  return VoteRound(vote, *Global<CardsAndVotes>().ActivityVoteInfo).Running(Utils::TimeHelp::CurTime());
}

Task<bool> Vote(Row<DRActivityList> activity, Row<DRActivityVote> vote, int32_t targetId, int32_t count) {
  // Checked when the player confirms, since the round may have ended while the panel was open. A
  // false result leaves the panel open.
  if (!activity || !VoteIsOpen(*vote)) co_return false;
  proto::activity::ActivityVoteReq request;
  request.set_act_id(activity->Id);
  request.set_id(vote->Id);
  request.set_target_id(targetId);
  request.set_num(count);
  const bool voted = co_await Global<CardsAndVotes>().ReqVoteActivity(request);
  if (voted) UpdateRedHot(RedDotType::FestivalActivity);
  co_return voted;
}

}  // namespace

// A negative remainder is shown as zero: -1 of 5 reads 0/5.
std::string RemainingText(int32_t left, int32_t limit) {
  return Utils::Text::GetLanguageText("AdSkill_Count", Utils::String::Fraction(std::max(left, 0), limit));
}

// The currency and the limit come from the table, the price and the purchases so far from the
// server's entry. The goods' id must therefore have a row in DRActivityGoods.
QuantityOffer OfferOf(const proto::shop::CommonShopGoodsInfo& goods) {
  const auto row = Load<DRActivityGoods>(engine::ParseOr0(goods.id()));
  QuantityOffer offer = OfferOfGoods(goods.items());
  offer.currency = row->CoinId;
  offer.price = goods.price();
  offer.limit = row->Lmt_Times;
  offer.left = row->Lmt_Times - goods.buy_times();
  return offer;
}

void VoidShopCost::SetData(const proto::shop::VacuityShopItem& info, int32_t position, Action<> updatePage) {
  QuantityOffer offer = OfferOfSlot(info, Const::VoidItemId, std::move(updatePage));
  offer.buy = [position](int32_t count) {
    return Global<ExchangeShops>().RepCostVacuityShop(position, count);
  };
  Open(std::move(offer));
}

void VoidShopCost::SetCrystalData(const proto::shop::CrystalShopItem& info, int32_t position,
                                  Action<> updatePage, Action<> SkipEvent) {
  QuantityOffer offer = OfferOfSlot(info, Const::CrystalItemId, std::move(updatePage));
  offer.buy = [position](int32_t count) {
    return Global<ExchangeShops>().RepCostCrystalShop(position, count);
  };
  // CanAfford only asks whether onShort is set. The wrapper therefore keeps the wallet's pop-up
  // away in the crystal shop even without a SkipEvent.
  offer.onShort = {this, [SkipEvent] { SkipEvent(); }};  // set even when SkipEvent is not
  Open(std::move(offer));
}

void VoidShopCost::SetGoodsData(const proto::shop::CommonShopGoodsInfo& goods, Action<> updatePage,
                                CommonShopType type, Row<DRActivityList> activity) {
  QuantityOffer offer = OfferOf(goods);
  // The id is copied because `buy` runs later, when the entry behind the reference may be gone.
  offer.buy = [type, activity, id = goods.id()](int32_t count) {
    return BuyGoods(type, activity, id, count);
  };
  offer.updatePage = std::move(updatePage);
  Open(std::move(offer));
}

void VoidShopCost::SetVoteData(Row<DRActivityList> activity, int32_t targetId, int32_t voteId,
                               Action<> updatePage) {
  const auto vote = Load<DRActivityVote>(voteId);
  if (!vote) return;
  // The vote items held serve as the stock: with 7 held, up to 7 votes can be chosen, and a count
  // of 1 reads 6/7. The offer has no currency, so the price is hidden and CanAfford lets it pass.
  const auto held = int32_t(Global<Wallet>().GetItemCount(vote->VoteItem));
  Open({.goods = vote->VoteItem,
        .left = held,
        .limit = held,
        .buy = [=](int32_t count) { return Vote(activity, vote, targetId, count); },
        .updatePage = std::move(updatePage)});
}

// What is left of the offer may have changed: it is opened anew.
void VoidShopCost::OnCreate() {
  Global<ServerConnection>().Renewed.Add(this, &VoidShopCost::OnClickCloseBtn);
}

void VoidShopCost::Open(QuantityOffer offer) {
  // Stored first, because everything below, SetCount included, reads the offer from here.
  offer_ = std::move(offer);
  object().SetActive(true);
  item->RefreshData(offer_.goods, offer_.amount);
  TextExtend::SetText(itemName, LookOf(offer_.goods).name);
  Utils::SetObjActive(price, offer_.currency != 0);
  Utils::SetObjActive(costItemIcon, offer_.currency != 0);
  SetItemIcon(costItemIcon, offer_.currency);
  // Starts at 1 even when nothing is left; OnCostBtn then refuses, as 1 is more than 0.
  SetCount(1);
}

void VoidShopCost::SetCount(int32_t count) {
  costNum = count;
  SetTextEx(numTxt, std::to_string(count));
  // Multiplied in 64 bits: 50,000 pieces at 50,000 each come to 2.5 billion, more than int32_t
  // holds.
  SetTextEx(price, std::to_string(int64_t(offer_.price) * count));
  // Shows what would remain after this purchase: with 3 of 5 left, a count of 1 reads 2/5.
  SetTextEx(limitTimes, RemainingText(offer_.left - count, offer_.limit));
}

// Checks the price of the whole count, not of one piece. The wallet's own pop-up is allowed only
// without an onShort; otherwise onShort runs and a tip explains the refusal.
bool VoidShopCost::CanAfford() const {
  if (offer_.currency == 0) return true;
  const auto refresh = [] { Global<Wallet>().RefreshWalle(); };
  if (Global<Wallet>().IsEnoughCurrency(Const::TableDefine::CurrencyType::Item,
                                        int64_t(offer_.price) * costNum, offer_.currency, refresh,
                                        !offer_.onShort))
    return true;
  offer_.onShort();
  Utils::UI::OpenUITips("Tips_ItemCountNotEnough", true);
  return false;
}

Task<> VoidShopCost::OnCostBtn() {
  // OnMostBtn sets the count to 0 when nothing is left, so both ends of the range are checked.
  if (costNum < 1 || costNum > offer_.left) co_return Utils::UI::OpenUITips("Tips_CountNotEnough", true);
  // busy_ is tested first, so a tap during a running purchase brings up neither a tip nor a
  // pop-up.
  if (busy_ || !CanAfford()) co_return;
  const BusyScope busy(busy_);
  const bool bought = co_await offer_.buy(costNum);
  // After a failed purchase the panel stays open with the chosen count, and the page is not
  // updated.
  if (!bought) co_return;
  offer_.updatePage();
  OnClickCloseBtn();
}
