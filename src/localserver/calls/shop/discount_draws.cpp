// The daily discount: for each row of RandomGacha, one pool and one discount a day, rolled by their weights.
#include <cmath>

#include "consts.pb.h"
#include "data/shop/draw_rules.h"
#include "framework/constants.h"
#include "localserver/calls/shop/pools.h"
#include "localserver/checks.h"
#include "localserver/wallet.h"
#include "shop.pb.h"
#include "tables/draw_tables.h"
#include "tables/patterns.h"
#include "tables/shop_tables.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using namespace proto::shop;

// Goes from the schedule to its shop row. Both ids come from tables, so a gap in either is
// reported as a configuration error.
const DRShop& ShopRowOf(int32_t scheduleId) {
  return RowOf<DRShop>(RowOf<DRGachaSchedule>(scheduleId, errors::ConfigError).ShopId, errors::ConfigError);
}

// Leaves the day's counts as they are.
void Roll(CallContext& call, const DRRandomGacha& row, RandomGachaData& slot) {
  const auto weight = [](auto& entry) { return entry.second; };
  const auto* pool = PickByWeight(call.random, row.GachaID, weight);
  const auto* discount = PickByWeight(call.random, row.Discount, weight);
  // A pick is null when there is nothing to choose from; the check comes before the slot is
  // touched, so no half-written offer results.
  Require(pool && discount, errors::ConfigError);
  slot.mutable_unit()->set_id(pool->first);
  slot.mutable_unit()->set_shop_id(ShopRowOf(pool->first).Id);
  // Rounds to hundredths after widening. A discount of 0.7 held as a float would otherwise become
  // 0.699999988.
  slot.set_discount(std::round(double(discount->first) * 100) / 100);
}

// A player who pays for another offer gets another one, unless the table leaves no choice.
void RollAnother(CallContext& call, const DRRandomGacha& row, RandomGachaData& slot) {
  // Bounds the loop for a table with a single possible offer, where no roll can differ. The player
  // then keeps the same offer.
  constexpr int kMostRolls = 50;
  // An offer is the pool together with its discount, so the same pool at another discount counts
  // as a different one.
  const auto offer = [&] { return std::pair(slot.unit().id(), slot.discount()); };
  const auto shown = offer();
  for (int roll = 0; roll < kMostRolls && offer() == shown; ++roll) Roll(call, row, slot);
}

RandomGachaData& TodaysSlot(CallContext& call, const DRRandomGacha& row) {
  using namespace Utils::TimeHelp;
  // Creates the slot if the player has none. Its end time is then 0, so the test below fails and
  // the slot gets its first roll. The reference points into the player's record.
  RandomGachaData& slot = (*call.player.Change<RandomGachaDatas>().mutable_data())[row.Id];
  // An update may have removed the pool.
  if (call.now < slot.unit().end_time() && Utils::Table::Load<DRGachaSchedule>(slot.unit().id())) return slot;
  // Drops the rerolls and ten-draws counted so far, so both limits start again with the new offer.
  slot.Clear();
  slot.mutable_unit()->set_reset_time(call.now);
  slot.mutable_unit()->set_start_time(PeriodStart(Period::day, call.now));
  slot.mutable_unit()->set_end_time(PeriodEnd(Period::day, call.now));
  Roll(call, row, slot);
  return slot;
}

// Guarantees and box level are those of the regular pool.
RandomGacha Describe(CallContext& call, const RandomGachaData& slot) {
  const DRShop& row = ShopRowOf(slot.unit().id());
  const ShopInfo& shop = call.player.Get<ShopInfo>();
  RandomGacha answer;
  *answer.mutable_gacha() = slot;
  *answer.mutable_gacha_box_privilege() = GroupIn(shop, GroupOfStore(row.Type)).gacha_box_privilege();
  // The counts are copied into the answer only; the stored slot does not keep them. Without a
  // running regular pool the answer goes out without them.
  if (const GachaUnit* regular = FindPool(shop, row))
    *answer.mutable_gacha()->mutable_unit()->mutable_buy_counts() = regular->buy_counts();
  return answer;
}

std::string ShowSlots(CallContext& call) {
  // Describe reads the regular pools and the box level, so these must be brought up to date first.
  UpdatePools(call);
  RandomGachaInfoRes answer;
  for (const DRRandomGacha& row : Utils::Table::LoadAll<DRRandomGacha>())
    (*answer.mutable_data())[row.Id] = Describe(call, TodaysSlot(call, row));
  return ToJson(answer);
}

// The slot that the player has seen; yesterday's price must not buy today's roll.
RandomGachaData& SeenSlot(CallContext& call, const DRRandomGacha& row) {
  // Looks at the stored slot without creating or rolling it. TodaysSlot alone would quietly
  // replace an expired offer, and the player would pay for one never shown.
  const RandomGachaData* seen = Find(call.player.Get<RandomGachaDatas>().data(), row.Id);
  Require(seen && call.now < seen->unit().end_time(), errors::OutDate);
  UpdatePools(call);
  return TodaysSlot(call, row);
}

std::string RollAgain(CallContext& call) {
  const auto& row = RowOf<DRRandomGacha>(call.Read<RandomGachaReq>().id());
  RandomGachaData& slot = SeenSlot(call, row);
  Require(RerollsLeft(row, slot) > 0, errors::TimesMaxLimit);
  Spend(call, {{Const::DiamondID, row.RefreshPrice}}, "RandomGachaRefresh");
  // The reroll is counted in the slot itself, which works because Roll changes only the pool and
  // the discount.
  slot.set_refresh_times(slot.refresh_times() + 1);
  RollAnother(call, row, slot);
  return ToJson(Describe(call, slot));
}

// GachaTimes limits the ten-draws of a day, which daily_count counts.
std::string DrawTen(CallContext& call) {
  const auto& row = RowOf<DRRandomGacha>(call.Read<RandomGachaReq>().id());
  RandomGachaData& slot = SeenSlot(call, row);
  // This count belongs to the slot. The regular pool's own daily count is not raised here, so
  // discounted draws take nothing from its daily limit.
  Require(slot.unit().daily_count() < row.GachaTimes, errors::TimesMaxLimit);
  const DRShop& pool = ShopRowOf(slot.unit().id());
  Gacha& group = GroupIn(call.player.Change<ShopInfo>(), GroupOfStore(pool.Type));
  GachaUnit* regular = Find(*group.mutable_gachas(), pool.Id);
  // The slot only names a pool; the draw runs on the regular one, which must be open at this
  // moment.
  Require(regular, errors::NotOpen);
  const DrawCost cost = DiscountPrice(pool, regular, slot.discount());
  Require(cost.item != 0, errors::IllegalShop);
  Spend(call, cost.Price(), "RandomGacha");
  // Set after the price is worked out, since DiscountPrice is given this pool. From here on the
  // pool counts as having had its first ten-draw.
  regular->set_first_ten_box(true);
  slot.mutable_unit()->set_daily_count(slot.unit().daily_count() + 1);

  // Draws from the regular pool, so these ten move its guarantees and its total just as ordinary
  // draws do.
  const RspGacha won = Draw(call, pool, kTenDraw);
  PushRecord(call, proto::consts::ShopUpdate, call.player.Get<ShopInfo>());  // the guarantees have moved
  RandomGachaRes answer;
  *answer.mutable_gacha() = Describe(call, slot);
  *answer.mutable_rewards() = won.rewards();
  *answer.mutable_p_rewards() = won.p_rewards();
  return ToJson(answer);
}

constexpr CallRow kCalls[] = {
    {"rpc_random_gacha_info", ShowSlots},
    {"rpc_random_gacha_refresh", RollAgain},
    {"rpc_random_gacha", DrawTen},
};

}  // namespace

SERVER_GROUP(.calls = kCalls);

}  // namespace localserver
