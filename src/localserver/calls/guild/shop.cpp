// The guild shop and the board on which members exchange hero shards. The player's offer holds every offered
// kind until it is taken or withdrawn; a member takes it after an hour.
#include "consts.pb.h"
#include "data/guild/guild_rules.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "localserver/calls/guild/guild_state.h"
#include "localserver/heroes.h"
#include "localserver/limits.h"
#include "localserver/mail.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/hero_tables.h"
#include "util/random.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using namespace proto::guild;
using Const::GetTableConst;
using Const::TableDefine::ConstType;
namespace consts = proto::consts;

// Its last use also tells LetNeighboursTrade when the standing offer was posted.
constexpr Counter kPosted{"GuildOfferPosted", 0, Period::day};
// Offers of the player's that a member took; kTaken counts those of the members that the player
// took.
constexpr Counter kCompleted{"GuildOfferCompleted", 0, Period::day};
constexpr Counter kTaken{"GuildOffersTaken", 0, Period::day};
constexpr int64_t kOfferWait = Utils::TimeHelp::hour;
constexpr float kOfferChance = 0.7f;  // that a visiting member posts one

Counter Purchases(const DRGuildShop& goods) { return {"GuildShop", goods.Id, Period::day}; }
// A use marks this member's offer as gone for the day, which is all that is stored about it.
Counter TakenFrom(const DRNeighbour& poster) { return {"GuildOfferOf", poster.Id, Period::day}; }

ExchangeData ShardsOf(const DRRole& role) {
  ExchangeData goods;
  // Kind and amount both follow from the hero, so Same can recognise him by his shards.
  goods.set_id(ShardOf(role));
  goods.set_num(GetRoleRankExchangeAmount(role));
  return goods;
}

bool Same(const ExchangeData& a, const ExchangeData& b) { return a.id() == b.id() && a.num() == b.num(); }

IntMap OfferedGoods(const ExchangeSingleInfo& offer) {
  IntMap goods;
  for (const auto& kind : offer.goods_out()) goods.Add(kind.id(), kind.num());
  return goods;
}

// An empty id means no offer: PostOffer sets the player's id, and the record is emptied when the
// offer ends.
bool HasOffer(CallContext& call) { return !call.player.Get<ExchangeSingleInfo>().id().empty(); }

// What a member has posted today, unless the player has taken it. Removing the member withdraws it.
std::optional<ExchangeSingleInfo> OfferOf(CallContext& call, const MemberVisit& visit) {
  const DRNeighbour& poster = *visit.who;
  // The offer is not stored but drawn again on each call, from the member and the date. The draws
  // below must keep their order, or the offer that the player saw would not be the one that
  // TakeOffer finds.
  engine::Random random = DailyRandom(Topic::Offer, poster.Id, call.now);
  if (!random.Chance(kOfferChance) || TimesUsed(call, TakenFrom(poster)) > 0) return std::nullopt;
  auto heroes = TradedHeroes();
  const DRRole* wanted = Utils::RandomList(heroes, random);
  // Shards are traded within one rank: if the wanted hero has rank 3, the other heroes of rank 3
  // remain to be offered. If there are none, the member posts nothing.
  std::erase_if(heroes, [&](const DRRole* hero) { return hero == wanted || hero->Rank != wanted->Rank; });
  if (heroes.empty()) return std::nullopt;
  ExchangeSingleInfo offer;
  offer.set_id(UserIdOf(poster));
  offer.set_name(NameFor(call, poster.Nick));
  // A removed member's offer is still returned, marked as withdrawn, so that PushOffers can tell
  // the client. Board leaves it out.
  offer.set_state(int32_t(visit.removed ? ExchangeState::Withdrawn : ExchangeState::Posted));
  *offer.mutable_goods_in() = ShardsOf(*wanted);
  const int32_t kinds = random.Range(1, int32_t(kMaxOfferedKinds));
  for (const DRRole* hero : Utils::NoRepeatRandom(kinds, heroes, random))
    *offer.add_goods_out() = ShardsOf(*hero);
  return offer;
}

GuildShopExchangeInfo Board(CallContext& call) {
  GuildShopExchangeInfo board;
  for (const MemberVisit& visit : VisitsToday(call)) {
    const auto offer = OfferOf(call, visit);
    // Keyed by the poster's id, by which TakeOffer looks the offer up.
    if (offer && !visit.removed) (*board.mutable_exchanges())[offer->id()] = *offer;
  }
  // The player's own offer is on the board too, under his own id.
  if (HasOffer(call)) (*board.mutable_exchanges())[call.user] = call.player.Get<ExchangeSingleInfo>();
  board.set_send_cnt(TimesUsed(call, kPosted));
  board.set_exchange_cnt(TimesUsed(call, kTaken));
  // Once this is true, PostOffer refuses a new offer for the rest of the day.
  board.set_send_exchange_success(TimesUsed(call, kCompleted) >= GetTableConst(consts::GuildExchangeSuccess));
  return board;
}

GuildShopGoodsData GoodsState(CallContext& call, const DRGuildShop& goods) {
  GuildShopGoodsData state;
  state.set_id(goods.Id);
  state.set_buy_cnt(TimesUsed(call, Purchases(goods)));
  return state;
}

std::string ReadShop(CallContext& call) {
  // Comes before the board is read, so that an offer whose hour is over shows as traded.
  LetNeighboursTrade(call);
  GuildShopInfo info;
  for (const auto& goods : Utils::Table::LoadAll<DRGuildShop>()) *info.add_shop() = GoodsState(call, goods);
  *info.mutable_exchange() = Board(call);
  return ToJson(info);
}

std::string BuyGoods(CallContext& call) {
  const int32_t level = OwnGuild(call).level();
  const auto& goods = RowOf<DRGuildShop>(call.Read<RpcGuildShopBuy>().id());
  // Checked before the purchase is counted or paid for.
  Require(level >= goods.UnlockLevel, errors::LevelNotEnough);
  UseLimit(call, Purchases(goods), goods.DailyLimit);
  Spend(call, goods.PurchaseCost, "GuildShop");
  GrantAward(call, goods.Item, "GuildShop");
  CountTasks(call, proto::task::GuildShopBuyCnt, 1);
  return ToJson(GoodsState(call, goods));
}

// The hero whose shards these are. Refuses another amount than his rank's, and a hero whom the player lacks.
const DRRole& OwnedHeroOf(CallContext& call, const ExchangeData& shards) {
  for (const DRRole* hero : TradedHeroes())
    if (Same(ShardsOf(*hero), shards) && FindHero(call, hero->Id)) return *hero;
  throw Refusal(errors::BadInput);
}

std::string PostOffer(CallContext& call) {
  // One offer at a time, and none after the day's completed trades are used up. Both cases give
  // the same refusal.
  Require(!Board(call).send_exchange_success() && !HasOffer(call), errors::TimesMaxLimit);
  const auto request = call.Read<RpcGuildSendExchange>();
  Require(request.goods_out_size() > 0 && size_t(request.goods_out_size()) <= kMaxOfferedKinds);
  const DRRole& wanted = OwnedHeroOf(call, request.goods_in());
  // Starts with the wanted hero, so that the loop refuses him among the offered ones as well as
  // any hero who is given twice. Wanting 7 and offering 9 and 7 fails at the 7; offering 9 and 9
  // fails at the second 9.
  std::set<int32_t> heroes{wanted.Id};
  for (const auto& kind : request.goods_out()) {
    const DRRole& hero = OwnedHeroOf(call, kind);
    Require(hero.Rank == wanted.Rank && heroes.insert(hero.Id).second);
  }
  // Also starts the hour after which a member takes the offer.
  UseLimit(call, kPosted, GetTableConst(ConstType::GuildEx_max_count));
  auto& offer = call.player.Change<ExchangeSingleInfo>();
  offer.set_id(call.user);
  offer.set_name(call.user_name);
  offer.set_state(int32_t(ExchangeState::Posted));
  *offer.mutable_goods_in() = request.goods_in();
  *offer.mutable_goods_out() = request.goods_out();
  // The shards leave the player now and are held by the offer, so he cannot spend them elsewhere.
  // WithdrawOffer gives them all back, LetNeighboursTrade all but one kind.
  Spend(call, OfferedGoods(offer), "GuildExchange");
  return ToJson(offer);
}

std::string CancelOffer(CallContext& call) {
  OwnGuild(call);
  Require(call.Read<RpcGuildCancelExchange>().id() == call.user, errors::NotAllowed);
  // The offer may have been taken since the client last looked.
  Require(HasOffer(call), errors::OutDate);
  WithdrawOffer(call);
  return "{}";
}

std::string TakeOffer(CallContext& call) {
  // This copy must live to the end of the call, because the offer below points into it. It still
  // holds the offer after CountUse has taken it off later boards.
  const GuildShopExchangeInfo board = Board(call);
  const auto request = call.Read<RpcGuildExchange>();
  const auto poster = FindNeighbour(request.id());
  const ExchangeSingleInfo* offer = Find(board.exchanges(), request.id());
  // The player's own offer is on the board, but he is no neighbour, so he cannot take it himself.
  Require(poster && offer, errors::OutDate);
  // The goods come from the request, so they must match one of the offered kinds in both id and
  // amount before they are granted.
  Require(
      std::ranges::any_of(offer->goods_out(), [&](const auto& kind) { return Same(kind, request.goods()); }));
  UseLimit(call, kTaken, GetTableConst(ConstType::GuildEx_Other_Amount));
  CountUse(call, TakenFrom(*poster));
  // The player pays the full price that the member asks and gets the one kind that he chose, not
  // all that are offered.
  Spend(call, {{offer->goods_in().id(), offer->goods_in().num()}}, "GuildExchange");
  GrantAward(call, {{request.goods().id(), request.goods().num()}}, "GuildExchange");
  ExchangeSingleInfo answer = *offer;
  answer.set_state(int32_t(ExchangeState::Completed));
  return ToJson(answer);
}

constexpr CallRow kCalls[] = {
    {"rpc_guild_shop", ReadShop},           {"rpc_guild_shop_buy", BuyGoods},
    {"rpc_guild_send_exchange", PostOffer}, {"rpc_guild_cancel_exchange", CancelOffer},
    {"rpc_guild_exchange", TakeOffer},
};

}  // namespace

SERVER_GROUP(.calls = kCalls);

// The members post theirs in the course of the day. The client ignores those that it has.
void PushOffers(CallContext& call) {
  // Withdrawn offers are sent too, unlike on the board. Those that the player has taken are not,
  // since OfferOf gives nothing for them.
  for (const MemberVisit& visit : VisitsToday(call))
    if (const auto offer = OfferOf(call, visit)) PushRecord(call, consts::GuildExchange, *offer);
}

void WithdrawOffer(CallContext& call) {
  // Leave calls this without asking whether there is an offer.
  if (!HasOffer(call)) return;
  // Empties the record and hands over its contents in one step, so the same shards cannot be
  // returned twice. The day's use of kPosted is not given back.
  const auto offer = std::exchange(call.player.Change<ExchangeSingleInfo>(), {});
  Grant(call, OfferedGoods(offer), "GuildExchange");
}

// The taker keeps one of the offered kinds; the others return with the wanted shards.
void LetNeighboursTrade(CallContext& call) {
  const int64_t takenAt = LastUsed(call, kPosted) + kOfferWait;
  // With no other member there is nobody to take the offer, and it stands until someone joins. An
  // offer posted at 10:00 is taken from 11:00 on, at the first call that gets here.
  if (OwnGuild(call).members_size() < 2 || !HasOffer(call) || call.now < takenAt) return;
  auto offer = std::exchange(call.player.Change<ExchangeSingleInfo>(), {});
  // The kind that is removed is the one the taker keeps: of A, B and C, index 1 removes B, and A
  // and C go back to the player. PostOffer demands at least one kind, so there is one to draw.
  offer.mutable_goods_out()->DeleteSubrange(call.random.Below(offer.goods_out_size()), 1);
  Grant(call, OfferedGoods(offer), "GuildExchange");
  GrantAward(call, {{offer.goods_in().id(), offer.goods_in().num()}}, "GuildExchange");
  // An offer that was taken yesterday, while the player was away, does not use up today's trade.
  if (InThisPeriod(call, Period::day, takenAt)) CountUse(call, kCompleted);
  // The client is sent the offer as completed, without the kind that was taken.
  offer.set_state(int32_t(ExchangeState::Completed));
  PushRecord(call, consts::GuildExchange, offer);
}

}  // namespace localserver
