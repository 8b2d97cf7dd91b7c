// Paying for draws: supply boxes, recruits and summons, and the rewards for a number of draws.
#include "activity.pb.h"
#include "data/shop/draw_rules.h"
#include "localserver/calls/shop/pools.h"
#include "localserver/checks.h"
#include "localserver/claims.h"
#include "localserver/wallet.h"
#include "shop.pb.h"
#include "tables/draw_tables.h"
#include "tables/shop_tables.h"
#include "util/contains.h"

namespace localserver {
namespace {

using namespace proto::shop;

// Updating rebuilds the maps of pools, so the pool is looked up afterwards, and the returned
// reference must not be kept across another UpdatePools.
GachaUnit& RunningPool(CallContext& call, const DRShop& row) {
  UpdatePools(call);
  Gacha& group = GroupIn(call.player.Change<ShopInfo>(), GroupOfStore(row.Type));
  GachaUnit* pool = Find(*group.mutable_gachas(), row.Id);
  Require(pool, errors::OutDate);
  return *pool;
}

// A normal supply box opens for a video after a wait; other pools have their schedule's free draws each day.
void UseFreeDraw(CallContext& call, const DRShop& row, GachaUnit& pool) {
  if (row.Type == int32_t(Const::TableDefine::StoreType::NormalSupplyBox)) {
    const auto& videos = call.player.Get<proto::activity::AdvertisementTotal>();
    Require(call.now >= FreeOpenAt(row, &pool, videos), errors::IsCoolingDown);
  } else {
    // The number of free draws comes from the schedule that is running now, not from the shop row.
    Require(pool.daily_free_count() < RowOf<DRGachaSchedule>(pool.id()).FreeTimes, errors::TimesMaxLimit);
  }
  // The time of this free draw is stored along with the day's count, in both branches.
  pool.set_free_time(call.now);
  pool.set_daily_free_count(pool.daily_free_count() + 1);
}

void Pay(CallContext& call, const DRShop& row, int32_t count, GachaUnit& pool) {
  // The price depends on what the player owns, so DrawPrice gets a way to ask for the amount of an
  // item.
  const DrawCost cost = DrawPrice(row, count, &pool, [&](int32_t item) { return Owned(call, item); });
  Require(cost.item != 0, errors::IllegalShop);
  Spend(call, cost.Price(), "Gacha");
  // A ten-draw paid with tickets leaves the flag alone, so it does not use up the first ten-draw.
  if (count == kTenDraw && !cost.tickets) pool.set_first_ten_box(true);
}

std::string BuyDraws(CallContext& call) {
  const auto request = call.Read<ReqGacha>();
  const DRShop& row = RowOf<DRShop>(request.shop_id());
  const int32_t count = request.count();
  // A free request covers exactly one draw, a paid one up to ten.
  Require(count >= 1 && count <= (request.free() ? 1 : kTenDraw));
  GachaUnit& pool = RunningPool(call, row);
  // Free draws count towards the daily limit too, as the count below is raised for both kinds.
  // RunningPool has already cleared it if a new day began.
  Require(count <= DrawsLeftToday(row, &pool, call.now), errors::TimesMaxLimit);
  request.free() ? UseFreeDraw(call, row, pool) : Pay(call, row, count, pool);
  pool.set_daily_count(pool.daily_count() + count);
  return ToJson(Draw(call, row, count));
}

std::string ClaimTimesReward(CallContext& call) {
  const auto request = call.Read<GachaTimesRewardReq>();
  const auto& schedule = RowOf<DRGachaSchedule>(request.id());
  const auto& reward = RowOf<DRGachaTimesReward>(request.reward_id());
  // Without this a player could name a reward of some other pool's ladder.
  Require(reward.Group == schedule.TimesRewardID);
  GachaUnit& pool = RunningPool(call, RowOf<DRShop>(schedule.ShopId));
  // The same shop row can be running under another schedule by now. Its total would then belong to
  // a different run.
  Require(pool.id() == schedule.Id, errors::OutDate);
  RequireClaimable(pool.total_count() >= reward.Times, Contains(pool.times_reward_ids(), reward.Id));
  // The id in this list is what marks the reward as claimed for the rest of the run.
  pool.add_times_reward_ids(reward.Id);
  GrantAward(call, reward.Reward, "GachaTimesReward");
  return ToJson(call.player.Get<ShopInfo>().activity_gacha());
}

constexpr CallRow kCalls[] = {
    {"rpc_gacha", BuyDraws},
    {"rpc_gacha_times_reward", ClaimTimesReward},
};

}  // namespace

SERVER_GROUP(.calls = kCalls);

}  // namespace localserver
