/*
 * Holds two records, the shop with its exchange board and the auction, and keeps them current
 * without a full reload after each step. A load fills a record; a later answer is patched into the
 * held copy through Change, and so is a push. A push is dropped while the part it would alter is
 * still absent, because a later load brings the full state. Offers are keyed by their id
 * throughout, which lets an answer and a push about the same offer meet in one entry.
 */
#include "data/guild/guild_market.h"

#include "data/guild/guild_call.h"
#include "data/guild/guild_rules.h"
#include "data/player/player_account.h"
#include "guild.pb.h"
#include "util/contains.h"

namespace pb = proto::guild;

namespace {

void Write(pb::ExchangeData& to, ExchangeGoods goods) {
  to.set_id(goods.id);
  to.set_num(goods.num);
}

}  // namespace

const pb::GuildShopExchangeInfo& GuildMarket::Board() const { return GuildShopInfo_New->exchange(); }

// Searches the shop's entries one by one. Goods without an entry count as never bought, hence the
// 0.
int32_t GuildMarket::GetGoodsBuyCnt(int32_t goodsId) const {
  for (const auto& goods : GuildShopInfo_New->shop())
    if (goods.id() == goodsId) return goods.buy_cnt();
  return 0;
}

// An end time of 0 stands for no auction. The test does not compare with the clock, so an auction
// whose time has passed still counts as open here.
bool GuildMarket::AuctionIsOpen() const { return GuildAuctionData->end_time() > 0; }

Task<bool> GuildMarket::RpcGuildShop(bool overlay) {
  return LoadInto(GuildCall("rpc_guild_shop", {}, overlay), GuildShopInfo_New);
}

Task<bool> GuildMarket::RpcGuildShopBuy(int32_t goodsId) {
  pb::RpcGuildShopBuy request;
  request.set_id(goodsId);
  const auto answer = co_await Ask<pb::GuildShopGoodsData>(GuildCall("rpc_guild_shop_buy", request));
  if (!answer) co_return false;
  GuildShopInfo_New.Change([&](auto& info) {
    // The answer holds the complete entry of the goods bought. It overwrites the old entry, or
    // becomes a new one on the first purchase, so a count from 2 to 3 arrives as 3 and is not
    // added up here.
    FindOrAdd(*info.mutable_shop(), answer->id(), &pb::GuildShopGoodsData::id) = *answer;
  });
  co_return true;
}

Task<bool> GuildMarket::RpcGuildShopSendExchangeGoods(std::vector<ExchangeGoods> offered,
                                                      ExchangeGoods wanted) {
  pb::RpcGuildSendExchange request;
  for (const ExchangeGoods goods : offered) Write(*request.add_goods_out(), goods);
  Write(*request.mutable_goods_in(), wanted);
  const auto offer = co_await Ask<pb::ExchangeSingleInfo>(GuildCall("rpc_guild_send_exchange", request));
  if (!offer) co_return false;
  GuildShopInfo_New.Change([&](auto& info) {
    auto& board = *info.mutable_exchange();
    // A map insert keeps an entry that already has this id, so it does no harm if the push about
    // the same offer came first.
    board.mutable_exchanges()->insert({offer->id(), *offer});
    board.set_send_cnt(board.send_cnt() + 1);
  });
  co_return true;
}

Task<bool> GuildMarket::RpcGuildShopExchangeGoods(std::string offerId, ExchangeGoods chosen) {
  pb::RpcGuildExchange request;
  request.set_id(offerId);
  Write(*request.mutable_goods(), chosen);
  const auto offer = co_await Ask<pb::ExchangeSingleInfo>(GuildCall("rpc_guild_exchange", request));
  if (!offer) co_return false;
  GuildShopInfo_New.Change([&](auto& info) {
    auto& board = *info.mutable_exchange();
    if (board.mutable_exchanges()->erase(offer->id()) > 0) board.set_exchange_cnt(board.exchange_cnt() + 1);
  });
  co_return true;
}

// The id is taken by value because it is used again after the co_await, when a string of the
// caller could already be gone.
Task<bool> GuildMarket::RpcGuildShopCancelExchange(std::string offerId) {
  pb::RpcGuildCancelExchange request;
  request.set_id(offerId);
  const bool done = co_await AskDone(GuildCall("rpc_guild_cancel_exchange", request));
  // The answer carries no offer, only success or failure, so the entry is removed by the id that
  // was sent.
  if (done)
    GuildShopInfo_New.Change(
        [&](auto& info) { info.mutable_exchange()->mutable_exchanges()->erase(offerId); });
  co_return done;
}

Task<bool> GuildMarket::RpcGuildAuctionInfo(bool overlay) {
  return LoadInto(GuildCall("rpc_guild_auction", {}, overlay), GuildAuctionData);
}
Task<bool> GuildMarket::RpcGuildAuctionCut() {
  return AskInto(GuildCall("rpc_guild_auction_cut"), GuildAuctionData);
}
Task<bool> GuildMarket::RpcGuildAuctionBuy() {
  return AskInto(GuildCall("rpc_guild_auction_buy"), GuildAuctionData);
}

void GuildMarket::UodateGuildShopExchangeData(const pb::ExchangeSingleInfo& offer) {
  // Without this test, mutable_exchange would create an empty board that looks loaded.
  if (!GuildShopInfo_New->has_exchange()) return;
  GuildShopInfo_New.Change([&](auto& info) {
    auto& board = *info.mutable_exchange();
    const auto state = ExchangeState(offer.state());
    // A state outside the three known ones matches no branch and leaves the board's offers as they
    // are.
    if (state == ExchangeState::Posted) board.mutable_exchanges()->insert({offer.id(), offer});
    if (state == ExchangeState::Withdrawn || state == ExchangeState::Completed)
      board.mutable_exchanges()->erase(offer.id());
    // An offer's id is its poster's user id, so equality means that somebody has accepted the
    // player's own offer.
    if (state == ExchangeState::Completed && offer.id() == Global<PlayerAccount>().User->Id)
      board.set_send_exchange_success(true);
  });
}

void GuildMarket::UpdateAuctionData(const pb::GuildAuctionInfo& pushed) {
  if (!GuildAuctionData.Loaded()) return;
  // Copies just the price, the total and the records of the cuts. Other fields, such as the end
  // time that AuctionIsOpen reads, keep their held values.
  GuildAuctionData.Change([&](auto& auction) {
    auction.set_cut_price(pushed.cut_price());
    auction.set_cut_total(pushed.cut_total());
    *auction.mutable_cut_records() = pushed.cut_records();
  });
}
