// Gift packs for a video or for money, and the ladder of packs bought.
#include "data/offers/gift_packs.h"

#include "localserver/checks.h"
#include "localserver/records.h"
#include "localserver/schedule.h"
#include "localserver/store.h"
#include "localserver/wallet.h"
#include "tables/activity_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/shop_tables.h"
#include "user.pb.h"
#include "util/contains.h"

namespace localserver {
namespace {

using proto::user::GiftBags;

using Const::TableDefine::FestivalActivityType;

// A pack whose Type is the content of an activity is sold only while that runs.
bool InSeason(const CallContext& call, const DRGiftBag& pack) {
  // Activities of other kinds may carry the same RelatId and are skipped. The first one of a
  // fitting kind decides alone.
  for (const DRActivityList* activity : Utils::Table::Group(&DRActivityList::RelatId, pack.Type)) {
    const auto kind = FestivalActivityType(activity->Type);
    if (kind == FestivalActivityType::GiftBag || kind == FestivalActivityType::Halloween)
      return Contains(RunsAt(kind, OrderTime(call)), activity, &ActivityRun::row);
  }
  // No such activity refers to the pack, so it has no season and is not limited by one.
  return true;
}

// The limits of an activity's packs start again with each run.
void NewDay(CallContext& call) {
  for (const ActivityRun& run : NewRuns(call, FestivalActivityType::GiftBag))
    for (const DRGiftBag* pack : Utils::Table::Group(&DRGiftBag::Type, run.row->RelatId))
      if (call.player.Get<GiftBags>().gift_bags().contains(pack->Price))
        call.player.Change<GiftBags>().mutable_gift_bags()->erase(pack->Price);
}

void Give(CallContext& call, const DRGiftBag& pack) {
  // level_now is the level the player stands at, so one less is the last he has passed: at level
  // 11 it is 10.
  Require(PackOffered(pack, call.player.Get<proto::user::LevelInfo>().level_now() - 1), errors::NotOpen);
  Require(InSeason(call, pack), errors::OutDate);
  auto& bags = call.player.Change<GiftBags>();
  const int32_t left = PacksLeft(bags, pack, OrderTime(call));
  Require(left > 0, errors::TimesMaxLimit);
  // Entries are kept by Price, which for paid packs is the shop product; gift_id tells which pack
  // was taken last under it.
  auto& taken = (*bags.mutable_gift_bags())[pack.Price];
  taken.set_gift_id(pack.Id);
  // Worked out from what is left instead of raising the stored count, so an outdated count does no
  // harm: with Num 3 and 2 left it becomes 2, and with all 3 left it becomes 1 whatever was
  // stored.
  taken.set_buy_count(pack.Num - left + 1);
  taken.set_buy_time(OrderTime(call));
  GrantAward(call, pack.Award, "GiftBag");
}

std::string ClaimVideoPack(CallContext& call) {
  const auto& pack = RowOf<DRGiftBag>(PayloadNumber(call));
  // Give asks for no payment, so without this check the call would hand out packs that are sold
  // for money.
  Require(IsVideoPack(pack));
  Give(call, pack);
  return Record<GiftBags>(call);
}

bool Sell(CallContext& call, const DRShop& row) {
  const auto pack = Utils::Table::FindItem<DRGiftBag>(
      [&](const DRGiftBag& each) { return each.Price == row.Id && !IsVideoPack(each); });
  if (!pack) return false;
  // Comes before the counting, so that a refused pack does not move the ladder on. Video packs
  // call Give directly and do not count for it.
  Give(call, *pack);
  auto& bags = call.player.Change<GiftBags>();
  bags.set_top_up_accumulate(bags.top_up_accumulate() + 1);
  bags.set_buy_time(call.now);
  return true;
}

// The ladder starts again once all its steps are claimed, also when an update has removed the last one.
void StartLadderAgain(CallContext& call) {
  const auto ladder = RefillLadder(call.player.Get<GiftBags>());
  // The test for an empty ladder is needed because all_of holds for an empty range, which would
  // count a new cycle on each call.
  if (ladder.empty() || !std::ranges::all_of(ladder, &Milestone::claimed)) return;
  auto& bags = call.player.Change<GiftBags>();
  // Only the claims are cleared; the number of packs bought stays as it is, and cycle_times
  // records that another round has begun.
  bags.clear_get_rewards();
  bags.set_cycle_times(bags.cycle_times() + 1);
}

std::string ClaimRefillStep(CallContext& call) {
  auto& bags = call.player.Change<GiftBags>();
  const auto ladder = RefillLadder(bags);
  const auto step = std::ranges::find(ladder, PayloadNumber(call), &Milestone::id);
  Require(step != ladder.end() && step->State() == ClaimState::Claimable, errors::NoRewardFind);
  // The claim must be in the record before StartLadderAgain, which builds the ladder anew from it
  // and would otherwise miss the last step. The local ladder is untouched by that, so step can
  // still be used for the reward.
  bags.add_get_rewards(step->id);
  StartLadderAgain(call);
  GrantAward(call, step->rewards, "DailyDiscountTotal");
  return Record<GiftBags>(call);
}

constexpr CallRow kCalls[] = {{"rpc_gift_bag_buy", ClaimVideoPack},
                              {"rpc_top_up_accumulate", ClaimRefillStep}};
constexpr CallRow kAfterPurchase[] = {{"GiftBags", Record<GiftBags>}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = StartLadderAgain, .new_day = NewDay, .sell = Sell,
             .after_purchase = kAfterPurchase);

}  // namespace localserver
