// The lucky draw. Every draw adds a point of luck; with full luck the next one wins a big prize, and any big
// prize empties the luck. The record starts anew with each run.
#include "data/activities/lucky_draw.h"

#include "activity.pb.h"
#include "data/activities/draw_odds.h"
#include "data/shop/draw_rules.h"
#include "localserver/calls/activities/draw_goods.h"
#include "localserver/claims.h"
#include "localserver/schedule.h"
#include "tables/activity_tables.h"
#include "tables/draw_tables.h"
#include "tables/patterns.h"
#include "util/contains.h"

namespace localserver {
namespace {

using namespace proto::activity;

// Draws from a wheel whose weights come from the table row of the running activity. Turn takes the
// payment or the free draw, calls DrawOnce for each draw and grants all prizes together. The
// counters in baseinfo pass from draw to draw, so luck may fill and empty within one call. Chests,
// shop and gift packs keep their own lists in the same LuckyDrawInfo record, and NewDay clears the
// whole record for a new run.
constexpr auto kKind = Const::TableDefine::FestivalActivityType::LuckyDraw;
constexpr const char* kReason = "LuckyDraw";

int32_t RunningContent(const CallContext& call) { return RequireActivity(call, kKind).row->RelatId; }

std::string GetInfo(CallContext& call) {
  const auto running = RunningActivities(call, kKind);
  if (running.empty()) return "{}";
  LuckyDrawInfo info = call.player.Get<LuckyDrawInfo>();
  // The id is set only in this copy for the answer. The stored record gets it with a draw.
  info.mutable_baseinfo()->set_id(running.front().row->RelatId);
  return ToJson(info);
}

const WeightedItem& DrawOnce(CallContext& call, const DRLuckyDrawData& wheel,
                             const std::vector<WeightedItem>& cells, LuckyDrawbaseInfo& counters) {
  const auto isBig = [&](const WeightedItem& cell) { return Contains(wheel.BigRewardID, cell.Item); };
  // The draw that would fill the luck is the sure one. With MaxNumeber 10, nine draws without a
  // big prize bring the luck to 9, and the tenth has to win one.
  const bool guaranteed = counters.lucky_value() >= wheel.MaxNumeber - 1;
  const WeightedItem* won = PickByWeight(call.random, cells, [&](const WeightedItem& cell) {
    // Small prizes lose their weight for a sure draw, while big ones keep theirs, so the odds
    // among the big prizes stay the same.
    return guaranteed && !isBig(cell) ? 0 : cell.Weight;
  });
  Require(won, errors::ConfigError);
  // A big prize won by chance resets the luck as well, not only a guaranteed one.
  counters.set_lucky_value(isBig(*won) ? 0 : counters.lucky_value() + 1);
  counters.set_draw_value(counters.draw_value() + 1);
  return *won;
}

// After ten draws the marker stops on the rarest prize among them.
std::string Turn(CallContext& call) {
  const auto request = call.Read<RpcLuckyDrawStart>();
  const auto& wheel = RowOf<DRLuckyDrawData>(RunningContent(call), errors::ConfigError);
  const int32_t count = request.draw_cnt();
  // Only a single draw can be free. The check also makes sure that the loop below runs at least
  // once, so that there is a rarest prize to show.
  Require(count == 1 || (count == kTenDraw && !request.isfree()));
  LuckyDrawbaseInfo& counters = *call.player.Change<LuckyDrawInfo>().mutable_baseinfo();
  counters.set_id(wheel.Id);
  if (request.isfree()) {
    // The time serves as a mark: 0 means that the free draw is unused, and NewDay sets it back to
    // 0.
    Require(counters.free_draw_time() < 1, errors::TimesMaxLimit);
    counters.set_free_draw_time(call.now);
  } else {
    Spend(call, Times(wheel.DrawCost, count), kReason);
  }

  // Built once for all draws, because the marker's index is worked out from a pointer into this
  // list.
  const auto cells = PrizeCells(wheel, &DRLuckyDrawData::DropWeight);
  const WeightedItem* rarest = nullptr;
  IntMap prizes;
  for (int32_t i = 0; i < count; ++i) {
    const WeightedItem& won = DrawOnce(call, wheel, cells, counters);
    prizes.Add(won.Item, won.Count);
    // A lower weight means rarer, and the first of equals stays: for the weights 50, 5, 5 the
    // marker stops on the second draw's prize.
    if (!rarest || won.Weight < rarest->Weight) rarest = &won;
  }
  GrantAward(call, prizes, kReason);

  RpcLuckyDrawStart answer;
  answer.set_reward_index(int32_t(rarest - cells.data()));
  *answer.mutable_baseinfo() = counters;
  return ToJson(answer);
}

std::string ClaimChest(CallContext& call) {
  const auto request = call.Read<RpcLuckyDrawBoxReceived>();
  auto& info = call.player.Change<LuckyDrawInfo>();
  PayMilestone(call, LuckyChests(info, RunningContent(call)), request.id(), "LuckyDrawBox");
  // The chest is noted after the payment, so PayMilestone still sees it as unclaimed, and a
  // refusal by exception leaves no mark.
  info.add_luckybox(request.id());
  return ToJson(request);
}

std::string BuyGoods(CallContext& call) {
  const auto& goods = RowOf<DRLuckyDrawShop>(call.Read<RpcLuckyDrawShopBuy>().id());
  Require(goods.ActivityID == RunningContent(call));
  auto& purchases = *call.player.Change<LuckyDrawInfo>().mutable_shops();
  return SellDrawGoods(call, goods, goods.limit, purchases, "LuckyDrawShop");
}

std::string BuyGift(CallContext& call) {
  const auto& pack = RowOf<DRLuckyDrawGift>(call.Read<RpcLuckyDrawBuyGift>().id());
  RequireActivity(call, kKind);
  auto& purchases = *call.player.Change<LuckyDrawInfo>().mutable_gifts();
  // A pack with a limit of 0 or less can be bought without a practical limit.
  return SellDrawGoods(call, pack, pack.limit > 0 ? pack.limit : INT32_MAX, purchases, "LuckyDrawGift");
}

void Ends(CallContext& call) {
  for (const ActivityRun& run : EndedRuns(call, kKind)) {
    const auto& chests = Utils::Table::Group(&DRLuckyDrawReward::ActivityID, run.row->RelatId);
    MailInstead(call, run.end, {{ClaimChest, IdsOf(chests), "id"}});
  }
}

void NewDay(CallContext& call) {
  auto& info = call.player.Change<LuckyDrawInfo>();
  // Clear removes luck, chests and purchases alike, but only when a run has begun. The free draw
  // comes back on every new day.
  if (!NewRuns(call, kKind).empty()) info.Clear();
  info.mutable_baseinfo()->clear_free_draw_time();
}

constexpr CallRow kCalls[] = {
    {"rpc_Lucky_draw_info", GetInfo},
    {"rpc_lucky_draw_start", Turn},
    {"rpc_lucky_draw_box_received", ClaimChest},
    {"rpc_lucky_draw_shop_buy", BuyGoods},
    {"rpc_lucky_draw_gift_buy", BuyGift},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .ends = Ends, .new_day = NewDay);

}  // namespace localserver
