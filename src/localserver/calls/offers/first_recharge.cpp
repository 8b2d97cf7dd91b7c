// The first-purchase packs of the table Award. Each is sold once; a three-day pack pays its first day with
// the purchase. Goods::buyCount counts the days paid, and Goods::time says when the next is due.
#include "data/offers/award_offers.h"
#include "localserver/checks.h"
#include "localserver/records.h"
#include "localserver/wallet.h"
#include "tables/pass_tables.h"
#include "tables/shop_tables.h"
#include "user.pb.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using proto::user::BuyGoodInfo;
using proto::user::Goods;

// Sells first-purchase packs and pays them out day by day, with all state in one Goods entry per
// shop product. Sell and ClaimDay do the checking, then both go through PayDay, which writes the
// entry and grants the reward. PayDay itself checks nothing, so a caller must have made sure that
// the day is within the pack and is the next one due.
Goods PayDay(CallContext& call, const DRAward& pack, int32_t day) {
  Goods goods;
  goods.set_id(pack.BTestShopId);
  goods.set_buycount(day);
  // The next day falls due at the end of this calendar day, not 24 hours after the claim.
  goods.set_time(Utils::TimeHelp::PeriodEnd(Utils::TimeHelp::Period::day, call.now));
  (*call.player.Change<BuyGoodInfo>().mutable_good())[goods.id()] = goods;
  GrantAward(call, Utils::Game::RewardsByDay(pack).at(size_t(day - 1)), "FirstRecharge");
  return goods;
}

bool Sell(CallContext& call, const DRShop& row) {
  const auto pack = Utils::Table::FindItem<DRAward>([&](auto& award) { return award.BTestShopId == row.Id; });
  if (!pack) return false;
  // The entry that PayDay writes is also the proof of purchase, and it is not removed here after
  // the last day.
  Require(!call.player.Get<BuyGoodInfo>().good().contains(row.Id), errors::AlreadyBought);
  PayDay(call, *pack, 1);
  return true;
}

std::string ClaimDay(CallContext& call) {
  const auto request = call.Read<proto::user::RpcFirstPayDayReward>();
  const DRAward& pack = RowOf<DRAward>(request.id());
  Require(request.day() >= 1 && request.day() <= std::ssize(Utils::Game::RewardsByDay(pack)));
  const Goods* bought = Find(call.player.Get<BuyGoodInfo>().good(), pack.BTestShopId);
  Require(bought, errors::Unpurchase);
  Require(request.day() > bought->buycount(), errors::AlreadyRecieved);
  // Days are paid strictly in turn: with buycount at 1, day 2 is accepted once its time has come,
  // while day 3 is refused however late it is.
  Require(request.day() == bought->buycount() + 1 && call.now >= bought->time(), errors::PreNotFinish);
  return ToJson(PayDay(call, pack, request.day()));
}

constexpr CallRow kCalls[] = {{"rpc_first_pay_day_reward", ClaimDay}};
constexpr CallRow kAfterPurchase[] = {{"BuyGoodInfo", Record<BuyGoodInfo>}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .sell = Sell, .after_purchase = kAfterPurchase);

}  // namespace localserver
