// The festival wheel. No slot is won twice in a round, and no moon slot twice in a run. A slot with two forms
// offers a hero, and its second form to a player who owns him.
#include "data/activities/wheel_draw.h"

#include "activity.pb.h"
#include "localserver/checks.h"
#include "localserver/heroes.h"
#include "localserver/schedule.h"
#include "localserver/wallet.h"
#include "tables/activity_tables.h"
#include "tables/patterns.h"
#include "tables/wheel_draw_tables.h"
#include "util/contains.h"

namespace localserver {
namespace {

using namespace proto::activity;

constexpr auto kKind = Const::TableDefine::FestivalActivityType::Halloween;
constexpr const char* kReason = "WheelDraw";

// Refuses with OutDate between two runs, and with ConfigError when the running activity points to
// a wheel that is not in the table.
const DRWheelDraw& RunningWheel(const CallContext& call) {
  return RowOf<DRWheelDraw>(RequireActivity(call, kKind).row->RelatId, errors::ConfigError);
}

// A slot that has been won keeps the form that it had.
HalloweenPlayerData& PlayerOf(CallContext& call, const DRWheelDraw& wheel) {
  auto& player = call.player.Change<HalloweenPlayerData>();
  for (const DRWheelDrawPool* slot : WheelSlots(wheel.HighPool)) {
    // A slot already won is left out, because the hero it brought would otherwise switch it to its
    // second form afterwards.
    if (WheelSlotType(slot->Type) != WheelSlotType::TwoForms || player.moonrewared().contains(slot->Id))
      continue;
    // The list marks the slots that show their second form. A slot enters it once and is not taken
    // out here, so the form does not change back during a run.
    const bool listed = Contains(player.slotsidsneedaward2(), slot->Id);
    if (!listed && FindHero(call, PrizeOf(*slot, player).Item)) player.add_slotsidsneedaward2(slot->Id);
  }
  return player;
}

// Between two runs the answer names the wheel, without a window.
std::string GetInfo(CallContext& call) {
  HalloweenInfo info;
  HalloweenPublicInfo& activity = *info.mutable_publicinfo();
  const auto running = RunningActivities(call, kKind);
  if (!running.empty()) {
    activity.set_isopen(true);
    activity.set_activityid(std::to_string(running.front().row->Id));
    activity.set_starttime(running.front().begin);
    activity.set_endtime(running.front().end);
    *info.mutable_playerdata() = PlayerOf(call, RunningWheel(call));
  } else if (const auto first = Utils::Table::First(&DRActivityList::Type, int32_t(kKind))) {
    activity.set_activityid(std::to_string(first->Id));
  }
  return ToJson(info);
}

// Null when all slots have been won.
template <class Ids>
const DRWheelDrawPool* PickSlot(CallContext& call, int32_t pool, const Ids& won) {
  // A won slot gets weight 0 and the others share its chance. With weights 10, 30 and 60 and the
  // last one won, the first two come up in 1 and 3 of 4 spins.
  return PickByWeight(call.random, WheelSlots(pool),
                      [&](const DRWheelDrawPool& slot) { return Contains(won, slot.Id) ? 0 : slot.Weight; });
}

// The answer lists each slot by itself, while `prizes` adds up equal items for one payment: slots
// with 5 and 10 of an item are paid as 15.
void Win(const DRWheelDrawPool& slot, const HalloweenPlayerData& player, HalloweenDrawRewardItem& listed,
         IntMap& prizes) {
  const ItemCount prize = PrizeOf(slot, player);
  listed.set_slotid(slot.Id);
  listed.set_itemid(prize.Item);
  listed.set_itemnum(prize.Count);
  prizes.Add(prize.Item, prize.Count);
}

std::string Spin(CallContext& call) {
  const bool round = call.Read<ReqHalloweenDraw>().rounddraw();
  const DRWheelDraw& wheel = RunningWheel(call);
  HalloweenPlayerData& player = PlayerOf(call, wheel);
  // A spin may complete the round and draw from the moon slots, so a choice that is still open has
  // to be made first.
  Require(!SlotAwaitingChoice(wheel, player), errors::PreNotFinish);
  // An empty price means that no further spin is for sale.
  const IntMap price = SpinPrice(wheel, player, round);
  Require(!price.empty(), errors::TimesMaxLimit);
  Spend(call, price, kReason);

  RespHalloweenDraw answer;
  IntMap prizes;
  // The number of spins is read once, before the loop. Each spin adds a won slot and so changes
  // what SpinsLeftInRound would return.
  for (int32_t spins = round ? SpinsLeftInRound(player) : 1; spins > 0; --spins) {
    const DRWheelDrawPool* star = PickSlot(call, wheel.LowPool, player.starpoolrewarded());
    Require(star, errors::ConfigError);
    Win(*star, player, *answer.add_rewards(), prizes);
    player.add_starpoolrewarded(star->Id);
  }
  // The spin that completes a round empties the star list for the next one and draws a moon slot.
  // Once all moon slots are won, the round still starts over, but without a moon prize.
  if (SpinsLeftInRound(player) < 1) {
    player.clear_starpoolrewarded();
    if (const DRWheelDrawPool* moon = PickSlot(call, wheel.HighPool, player.moonpoolrewarded())) {
      Win(*moon, player, *answer.mutable_moonreward(), prizes);
      // The list keeps the slot out of later draws. The map below also holds the item won, and
      // PlayerOf and ChoosePrize use it to leave the slot as it is.
      player.add_moonpoolrewarded(moon->Id);
      (*player.mutable_moonrewared())[moon->Id] = answer.moonreward().itemid();
    }
  }
  // Paid after all draws, so a hero won here can change the forms of other slots from the next
  // call on, not within this one.
  GrantAward(call, prizes, kReason);
  answer.set_cost(price.Last().second);
  *answer.mutable_playerdata() = player;
  return ToJson(answer);
}

std::string ChoosePrize(CallContext& call) {
  const auto request = call.Read<ReqHalloweenFixMoonSlot>();
  const DRWheelDraw& wheel = RunningWheel(call);
  const auto& slot = RowOf<DRWheelDrawPool>(request.slotid());
  Require(slot.Group == wheel.HighPool && WheelSlotType(slot.Type) == WheelSlotType::Chosen);
  // Item 0 is accepted and stored although the slot does not offer it. Any other item must be
  // among the slot's awards.
  Require(request.itemid() == 0 || slot.Award.Has(request.itemid()));
  HalloweenPlayerData& player = PlayerOf(call, wheel);
  Require(!player.moonrewared().contains(slot.Id), errors::AlreadyRecieved);
  (*player.mutable_fixedlotteryprize())[slot.Id] = request.itemid();
  return ToJson(player);
}

void NewDay(CallContext& call) {
  // The wheel has one record for the whole kind, not one for each activity, so any new run empties
  // all of it.
  if (!NewRuns(call, kKind).empty()) call.player.Change<HalloweenPlayerData>().Clear();
}

constexpr CallRow kCalls[] = {
    {"rpc_halloween_info", GetInfo},
    {"rpc_halloween_draw", Spin},
    {"rpc_halloween_fix_moon_slot", ChoosePrize},
};

}  // namespace

// There is no `ends` hook: Spin pays its prizes at once and leaves nothing to be mailed.
SERVER_GROUP(.calls = kCalls, .new_day = NewDay);

}  // namespace localserver
