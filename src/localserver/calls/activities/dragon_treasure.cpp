// The dragon treasure. A turn wins a slot of the current floor that was not won before, so every floor is
// left sooner or later. The record starts anew with each run.
#include "data/activities/dragon_treasure.h"

#include "activity.pb.h"
#include "data/activities/draw_odds.h"
#include "localserver/calls/activities/draw_goods.h"
#include "localserver/claims.h"
#include "localserver/records.h"
#include "localserver/schedule.h"
#include "tables/activity_shop_tables.h"
#include "tables/activity_tables.h"
#include "tables/patterns.h"
#include "util/contains.h"
#include "util/goods.h"

namespace localserver {
namespace {

using namespace proto::activity;

// Keeps a tower of floors in one DragonTreasureInfo record: baseinfo holds the round, the floor,
// the slots won on it and the chosen top prize. ChooseTopPrize has to come before the first Turn
// of a round. Turns on lower floors go through WinSlot, and the turn on the top floor goes through
// WinTopPrize, which opens the next round. Rounds and spending feed two ladders of rewards, which
// ClaimAllDue pays in one go, by call or by mail after the run.
constexpr auto kKind = Const::TableDefine::FestivalActivityType::DragonTreasure;
constexpr const char* kReason = "DragonTreasure";

int32_t RunningContent(const CallContext& call) { return RequireActivity(call, kKind).row->RelatId; }

// Clearing the tower also removes the chosen top prize, so Turn refuses until a new one is chosen.
// The progress counts finished rounds: starting round 3 sets it to 2.
void StartRound(DragonTreasureInfo& info, int32_t round) {
  DragonTreasureBaseInfo& tower = *info.mutable_baseinfo();
  tower.Clear();
  tower.set_round_val(round);
  tower.set_floor_val(1);
  info.mutable_roundinfo()->set_round_progress(round - 1);
}

// Returns the slot won. One that leads up can always be won, also where an update has moved the prizes.
int32_t WinSlot(CallContext& call, const DRDragonTreasureData& floor, DragonTreasureBaseInfo& tower) {
  // This is a copy for one draw, so its weights can be changed freely. With slots 0 and 3 taken,
  // both get weight 0 unless their item is in BigRewardID. The size check skips a recorded
  // position that the list no longer has.
  auto slots = PrizeCells(floor, &DRDragonTreasureData::DropWeight);
  for (const int32_t taken : tower.reawrds())
    if (taken < std::ssize(slots) && !Contains(floor.BigRewardID, slots[size_t(taken)].Item))
      slots[size_t(taken)].Weight = 0;
  const WeightedItem* won = PickByWeight(call.random, slots, &WeightedItem::Weight);
  Require(won, errors::ConfigError);
  // The record holds positions in the list, not item ids, since two slots may hold the same item.
  const auto index = int32_t(won - slots.data());
  tower.add_reawrds(index);
  // A prize from BigRewardID leads up. The new floor has its own slots, so the taken positions
  // must go, including the one just added.
  if (Contains(floor.BigRewardID, won->Item)) {
    tower.clear_reawrds();
    tower.set_floor_val(tower.floor_val() + 1);
  }
  GrantAward(call, {{won->Item, won->Count}}, kReason);
  return index;
}

void WinTopPrize(CallContext& call, DragonTreasureInfo& info) {
  const auto& prize =
      RowOf<DRDragonTreasureOptional>(info.baseinfo().optional_tableid(), errors::ConfigError);
  // The prize is looked up and its win counted before StartRound clears the choice. The count is
  // kept in optionals, outside the cleared tower, so it lasts through later rounds.
  SetTimesBought(*info.mutable_optionals(), prize.Id, TimesBought(info.optionals(), prize.Id) + 1);
  StartRound(info, info.baseinfo().round_val() + 1);
  GrantAward(call, prize.Award, kReason);
}

std::string Turn(CallContext& call) {
  auto& info = call.player.Change<DragonTreasureInfo>();
  const auto floor = DragonFloor(RunningContent(call), info.baseinfo().floor_val());
  // The task progress below reads the first entry of the cost, so an empty cost has to be refused
  // here.
  Require(floor && !floor->DrawCost.empty(), errors::ConfigError);
  Require(info.baseinfo().optional_tableid() > 0, errors::PreNotFinish);
  Spend(call, floor->DrawCost, kReason);
  // Progress grows by the amount of the first cost item, not by one a turn: a cost of 5 adds 5.
  info.mutable_taskinfo()->set_progress(info.taskinfo().progress() + floor->DrawCost.begin()->second);

  RpcDragonTreasureStart answer;
  // The floor was read before the turn, so a turn that leads up to the top floor still counts as
  // one of a lower floor. The tower is copied into the answer afterwards and shows the new state.
  if (floor->NumbeRofLayer < kDragonTopFloor) {
    answer.set_reward_index(WinSlot(call, *floor, *info.mutable_baseinfo()));
  } else {
    WinTopPrize(call, info);
    answer.set_iscompleted(true);
    *answer.mutable_optionals() = info.optionals();
  }
  *answer.mutable_baseinfo() = info.baseinfo();
  answer.set_task_progress(info.taskinfo().progress());
  return ToJson(answer);
}

std::string ChooseTopPrize(CallContext& call) {
  const auto& prize = RowOf<DRDragonTreasureOptional>(PayloadNumber(call));
  Require(prize.ActivityID == RunningContent(call));
  auto& info = call.player.Change<DragonTreasureInfo>();
  // UnlockRounds is compared with the round in play: a prize with 3 can be chosen from the third
  // round on.
  Require(info.baseinfo().round_val() >= prize.UnlockRounds, errors::PreNotFinish);
  // The limit counts wins of the prize, not choices. A choice only overwrites the last one, so the
  // player may change his mind until the top floor is won.
  Require(TimesBought(info.optionals(), prize.Id) < prize.limit, errors::TimesMaxLimit);
  info.mutable_baseinfo()->set_optional_tableid(prize.Id);
  return "{}";
}

// The ladder was worked out before the call, so adding to the claimed list does not change the
// states read in the loop. All due steps are merged into one grant, and a call with nothing due is
// refused.
void ClaimAllDue(CallContext& call, const std::vector<Milestone>& ladder,
                 google::protobuf::RepeatedField<int32_t>& claimed) {
  Require(AnyClaimable(ladder), errors::NoRewardFind);
  IntMap rewards;
  for (const Milestone& step : ladder) {
    if (step.State() != ClaimState::Claimable) continue;
    claimed.Add(step.id);
    AddGoods(rewards, step.rewards);
  }
  GrantAward(call, rewards, "DragonTreasureReward");
}

std::string ClaimRounds(CallContext& call) {
  auto& info = call.player.Change<DragonTreasureInfo>();
  ClaimAllDue(call, DragonRounds(info, RunningContent(call)),
              *info.mutable_roundinfo()->mutable_optional_reawrds());
  return ToJson(info.roundinfo());
}

std::string ClaimTasks(CallContext& call) {
  // The task ladder needs only the record, so the check that the activity runs has to be made
  // separately.
  RequireActivity(call, kKind);
  auto& info = call.player.Change<DragonTreasureInfo>();
  ClaimAllDue(call, DragonTasks(info), *info.mutable_taskinfo()->mutable_reawrds());
  return ToJson(info.taskinfo());
}

std::string BuyGoods(CallContext& call) {
  const auto& goods = RowOf<DRDragonTreasureShop>(PayloadNumber(call));
  Require(goods.ActivityID == RunningContent(call));
  auto& purchases = *call.player.Change<DragonTreasureInfo>().mutable_shops();
  return SellDrawGoods(call, goods, goods.limit, purchases, "DragonTreasureShop");
}

std::string BuyGift(CallContext& call) {
  const auto& pack = RowOf<DRDragonTreasureGift>(PayloadNumber(call));
  RequireActivity(call, kKind);
  auto& purchases = *call.player.Change<DragonTreasureInfo>().mutable_gifts();
  return SellDrawGoods(call, pack, pack.limit, purchases, "DragonTreasureGift");
}

void Begin(CallContext& call) {
  if (auto* info = call.player.New<DragonTreasureInfo>()) StartRound(*info, 1);
}

void Ends(CallContext& call) {
  for (const ActivityRun& run : EndedRuns(call, kKind))
    MailInstead(call, run.end, {{ClaimRounds}, {ClaimTasks}});
}

void NewDay(CallContext& call) {
  // Without a new run the record stays as it is, so a round goes on over midnight.
  if (NewRuns(call, kKind).empty()) return;
  auto& info = call.player.Change<DragonTreasureInfo>();
  info.Clear();
  // Clear leaves round and floor at 0, so the first round has to be set up again.
  StartRound(info, 1);
}

constexpr CallRow kCalls[] = {
    {"rpc_dragon_treasure_info", FullRecord<DragonTreasureInfo>},
    {"rpc_dragon_treasure_start", Turn},
    {"rpc_dragon_treasure_optional", ChooseTopPrize},
    {"rpc_dragon_treasure_round_receive", ClaimRounds},
    {"rpc_dragon_treasure_task_receive", ClaimTasks},
    {"rpc_dragon_treasure_shop_buy", BuyGoods},
    {"rpc_dragon_treasure_gift_buy", BuyGift},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = Begin, .ends = Ends, .new_day = NewDay);

}  // namespace localserver
