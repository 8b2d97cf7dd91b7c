// The payback activity. A purchase within a tier's Amount earns one chance, up to GachaTimes a day, which
// lasts CountDown seconds. The wheel is the rows of PaybackGacha with the tier's Group.
#include "data/activities/payback.h"

#include "activity.pb.h"
#include "consts.pb.h"
#include "framework/constants.h"
#include "localserver/checks.h"
#include "localserver/limits.h"
#include "localserver/records.h"
#include "localserver/schedule.h"
#include "localserver/wallet.h"
#include "tables/activity_tables.h"
#include "tables/draw_tables.h"
#include "tables/patterns.h"

namespace localserver {
namespace {

using namespace proto::activity;

// Turns real purchases into chances that end after a while, and lets the player stake diamonds on
// them. Paid offers each purchase to every tier of the open activities, and EarnChance stores a
// chance with its end time under activity and tier. Draw uses up one such chance, picks a row of
// the wheel and settles stake and payout. NewDay rebuilds the record from the chances that are
// still usable.
constexpr auto kKind = Const::TableDefine::FestivalActivityType::PayBack;

// Returns whether the purchase has earned one.
bool EarnChance(CallContext& call, int32_t activity, const DRPayback& tier, float dollars, int64_t end) {
  // The counter is kept for each tier and day, apart from the record, so removing used or expired
  // chances does not give new ones.
  const Counter earned{"PaybackChance", tier.Id, Period::day};
  // The lower bound belongs to the tier and the upper does not: with an Amount of 5 and 10, a
  // purchase of 5 counts and one of 10 does not. A row with fewer than two bounds earns nothing.
  if (tier.Amount.size() < 2 || dollars < tier.Amount[0] || dollars >= tier.Amount[1]) return false;
  if (TimesUsed(call, earned) >= tier.GachaTimes) return false;
  CountUse(call, earned);
  auto& data = (*call.player.Change<ActivityPaybackDatas>().mutable_data())[activity];
  auto& chances = (*data.mutable_gacha_info())[tier.Id];
  // Read after CountUse, so the number includes this chance.
  chances.set_daily_times(TimesUsed(call, earned));
  // A chance never outlasts the activity: with a CountDown of 3600 and 600 seconds left in the
  // window, it ends after 600.
  chances.add_data()->set_end_time(std::min(end, call.now + tier.CountDown));
  return true;
}

void Paid(CallContext& call, float dollars) {
  bool earned = false;
  for (const DRActivityList* activity : Utils::Table::Group(&DRActivityList::Type, int32_t(kKind))) {
    const auto window = ActivityWindow(call, kKind, activity->RelatId);
    if (!window) continue;
    for (const DRPayback* tier : Utils::Table::Group(&DRPayback::Group, activity->RelatId))
      earned |= EarnChance(call, activity->Id, *tier, dollars, window->end);
  }
  if (earned) PushRecord(call, proto::consts::PaybackUpdate, call.player.Get<ActivityPaybackDatas>());
}

// Only open chances are carried over. The client opens the screen once a day for a player who has a record.
void NewDay(CallContext& call) {
  // Change below would give a record to a player who has none.
  if (!call.player.Has<ActivityPaybackDatas>()) return;
  ActivityPaybackDatas kept;
  for (const auto& [activity, data] : call.player.Get<ActivityPaybackDatas>().data())
    for (const auto& [tier, chances] : data.gacha_info())
      for (const ActivityPaybackChance& chance : chances.data())
        if (CanUse(chance, call.now))
          *(*(*kept.mutable_data())[activity].mutable_gacha_info())[tier].add_data() = chance;
  // Activities and tiers without a usable chance are left out, and daily_times is not copied, so
  // it starts the new day at 0.
  call.player.Change<ActivityPaybackDatas>() = std::move(kept);
}

std::string Draw(CallContext& call) {
  const auto request = call.Read<ActivityPaybackGachaReq>();
  const auto& tier = RowOf<DRPayback>(request.reward_id());
  const int32_t stake = request.cost_num();
  Require(stake >= tier.MinDiamond && stake <= tier.MaxDiamond);
  Require(ActivityWindow(call, kKind, tier.Group).has_value(), errors::OutDate);

  auto& data = (*call.player.Change<ActivityPaybackDatas>().mutable_data())[request.act_id()];
  auto& chances = *(*data.mutable_gacha_info())[tier.Id].mutable_data();
  const auto chance =
      std::find_if(chances.begin(), chances.end(), [&](auto& c) { return CanUse(c, call.now); });
  Require(chance != chances.end(), errors::TimesMaxLimit);
  // Marked before data is copied into the answer, so the client sees this chance as used.
  chance->set_status(kUsedChance);

  const auto& wheel = Utils::Table::Group(&DRPaybackGacha::Group, tier.Group);
  const DRPaybackGacha* result = PickByWeight(call.random, wheel, &DRPaybackGacha::Probability);
  Require(result, errors::ConfigError);
  ActivityPaybackGachaRes answer;
  answer.set_act_id(request.act_id());
  answer.set_result_id(result->Id);
  *answer.mutable_data() = data;
  // The stake is taken before the payout, so the winnings cannot help to pay for it.
  Spend(call, {{Const::DiamondID, stake}}, "Payback");
  GrantAward(call, {{Const::DiamondID, PayoutOf(*result, stake)}}, "Payback");
  return ToJson(answer);
}

constexpr CallRow kCalls[] = {
    {"rpc_activity_payback_info", Record<ActivityPaybackDatas>},
    {"rpc_activity_payback_gacha", Draw},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .new_day = NewDay, .paid = Paid);

}  // namespace localserver
