// The guild auction: one lot a day. Every member who plays that day cuts its price once, and may then buy it.
#include "consts.pb.h"
#include "framework/constants.h"
#include "localserver/calls/guild/guild_state.h"
#include "localserver/mail.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/guild_banner_tables.h"
#include "util/random.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using proto::guild::GuildAuctionInfo;
using Utils::TimeHelp::Period;

struct GuildAuctionDay {
  int32_t lot = 0;  // stored, so that it stays when the guild levels up
  int32_t own_cut = 0;
  int64_t cut_time = 0;  // 0: the player has not cut
  bool bought = false;
  DESCRIBE(lot, own_cut, cut_time, bought)
};

// Draws the day's lot at the first need and stores its id, so later calls read the same row. It
// draws again if the stored id has no row, as after NewDay() or when the row has left the table.
// An empty pool stores 0 and leaves the refusal to RowOf().
const DRGuildAuction& Lot(CallContext& call) {
  // Read even when a lot is already stored, and so it also refuses a player without a guild.
  const int32_t pool = GuildLevelRow(call).AuctionPool;
  if (!Utils::Table::Load<DRGuildAuction>(call.player.Get<GuildAuctionDay>().lot)) {
    engine::Random random = DailyRandom(Topic::Lot, pool, call.now);
    const DRGuildAuction* lot = Utils::RandomList(Utils::Table::Group(&DRGuildAuction::PoolId, pool), random);
    call.player.Change<GuildAuctionDay>().lot = lot ? lot->Id : 0;
  }
  return RowOf<DRGuildAuction>(call.player.Get<GuildAuctionDay>().lot, errors::ConfigError);
}

// The fraction is drawn from ReduceRange and the result is cut to a whole number: a start price of
// 999 and a fraction of 0.05 give 49.
int32_t RollCut(const DRGuildAuction& lot, engine::Random& random) {
  return int32_t(float(lot.StartPrice) * Utils::RandomFloatFromList(lot.ReduceRange, random));
}

// Takes the first entry as the smallest fraction, so ReduceRange has to begin with its lower
// bound.
int32_t LeastCut(const DRGuildAuction& lot) { return int32_t(float(lot.StartPrice) * lot.ReduceRange.at(0)); }

// Only the player's own cut is stored. The other members' cuts are worked out in each call from
// their visits of the day.
GuildAuctionInfo Auction(CallContext& call) {
  const DRGuildAuction& lot = Lot(call);
  const auto& today = call.player.Get<GuildAuctionDay>();
  // The order decides who still finds something to cut. A multimap keeps cuts made at the same
  // time, and the player's own goes in first, so it stays ahead of its equals.
  std::multimap<int64_t, std::pair<std::string, int32_t>> cuts;  // by time: name and amount
  if (today.cut_time > 0) cuts.insert({today.cut_time, {call.user_name, today.own_cut}});
  for (const MemberVisit& visit : VisitsToday(call)) {
    engine::Random random = DailyRandom(Topic::Cut, visit.who->Id, call.now);
    cuts.insert({visit.time, {NameFor(call, visit.who->Nick), RollCut(lot, random)}});
  }

  GuildAuctionInfo auction;
  for (const auto& [time, cut] : cuts) {
    const bool before_own = today.cut_time == 0 || time < today.cut_time;  // then they leave him something
    // With a start price of 1000, a lowest price of 400 and a least cut of 50, those before the
    // player may take 550 together and later ones may fill it up to 600. If 500 is gone, an
    // earlier member's cut of 80 shrinks to 50.
    const int32_t most = lot.StartPrice - lot.LowestPrice - (before_own ? LeastCut(lot) : 0);
    auto& record = *auction.add_cut_records();
    record.set_member_name(cut.first);
    record.set_cut_amount(std::clamp(most - auction.cut_total(), 0, cut.second));
    auction.set_cut_total(auction.cut_total() + record.cut_amount());
  }
  auction.set_table_id(lot.Id);
  auction.set_cut_price(lot.StartPrice - auction.cut_total());
  auction.set_cut_cnt(today.cut_time > 0 ? 1 : 0);
  auction.set_buy_cnt(today.bought ? 1 : 0);
  auction.set_open_time(Utils::TimeHelp::PeriodStart(Period::day, call.now));
  auction.set_end_time(Utils::TimeHelp::PeriodEnd(Period::day, call.now));
  return auction;
}

std::string ReadAuction(CallContext& call) {
  // Called for its refusal of a player without a guild.
  OwnGuild(call);
  return IsNewcomer(call) ? "{}" : ToJson(Auction(call));
}

std::string Cut(CallContext& call) {
  const DRGuildAuction& lot = Lot(call);
  Require(!IsNewcomer(call), errors::NotOpen);
  auto& today = call.player.Change<GuildAuctionDay>();
  Require(today.cut_time == 0, errors::TimesMaxLimit);
  today.cut_time = call.now;
  // Drawn from the call's own random source, so it has to be stored. Auction() may still shrink it
  // when it adds up the cuts.
  today.own_cut = RollCut(lot, call.random);
  CountTasks(call, proto::task::GuildAuctionCutCnt, 1);
  return ReadAuction(call);
}

std::string Buy(CallContext& call) {
  // Fixes the price before anything changes; what the player pays is worked out here and not taken
  // from the request.
  const GuildAuctionInfo auction = Auction(call);
  Require(!IsNewcomer(call), errors::NotOpen);
  Require(auction.cut_cnt() > 0, errors::OutDate);  // it was yesterday's lot that he haggled for
  Require(auction.buy_cnt() == 0, errors::AlreadyBought);
  call.player.Change<GuildAuctionDay>().bought = true;
  Spend(call, {{Const::DiamondID, auction.cut_price()}}, "GuildAuction");
  GrantAward(call, Lot(call).Rewards, "GuildAuction");
  return ReadAuction(call);
}

void NewDay(CallContext& call) {
  // Clears the lot too, so that Lot() draws a new one. Players without a record do not get one
  // here.
  if (call.player.Has<GuildAuctionDay>()) call.player.Change<GuildAuctionDay>() = {};
}

constexpr CallRow kCalls[] = {
    {"rpc_guild_auction", ReadAuction},
    {"rpc_guild_auction_cut", Cut},
    {"rpc_guild_auction_buy", Buy},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .new_day = NewDay);

void PushAuction(CallContext& call) {
  // A player who is no newcomer must be in a guild here, or Auction() refuses.
  if (!IsNewcomer(call)) PushRecord(call, proto::consts::GuildAuction, Auction(call));
}

}  // namespace localserver
