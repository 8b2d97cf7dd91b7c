/*
 * Keeps the player's progress through the dragon's tower and turns it into floors, prizes and
 * reward ladders. RpcDragonTreasureData fills DragonTreasureInfo, the shared state that the
 * getters read. Each later operation waits for the server and then changes only the part of that
 * state which the answer covers, so a failed call leaves it as it was. The free functions take the
 * message as an argument and do not depend on the feature.
 */
#include "data/activities/dragon_treasure.h"

#include "activity.pb.h"
#include "data/activities/draw_activity.h"
#include "data/core/ask_into.h"
#include "data/heroes/hero_values.h"
#include "tables/activity_shop_tables.h"
#include "tables/activity_tables.h"
#include "util/contains.h"

namespace messages = proto::activity;

Row<DRDragonTreasureData> DragonFloor(int32_t content, int32_t floor) {
  return Utils::Table::FindItem<DRDragonTreasureData>(
      [&](auto& row) { return row.ActivityID == content && row.NumbeRofLayer == floor; });
}

std::vector<Milestone> DragonRounds(const messages::DragonTreasureInfo& info, int32_t content) {
  const auto& rounds = info.roundinfo();
  std::vector<Milestone> ladder;
  // A step's goal is a number of rounds, compared with round_progress(); its id is the table
  // row's, which is also what the list of claimed rewards holds.
  for (const auto* row : Utils::Table::Group(&DRDragonTreasureReward::ActivityID, content))
    ladder.push_back({row->Id, float(row->NumberofRounds), float(rounds.round_progress()),
                      Contains(rounds.optional_reawrds(), row->Id), row->Award});
  return ladder;
}

std::vector<Milestone> DragonTasks(const messages::DragonTreasureInfo& info) {
  const auto& tasks = info.taskinfo();
  std::vector<Milestone> ladder;
  // Takes the whole table, whatever the activity, and then sorts by id to give the steps a fixed
  // order.
  for (const auto& row : Utils::Table::LoadAll<DRDragonTreasureTask>())
    ladder.push_back({row.Id, float(row.NumberofCoins), float(tasks.progress()),
                      Contains(tasks.reawrds(), row.Id), row.Award});
  std::ranges::sort(ladder, {}, &Milestone::id);
  return ladder;
}

IntMap TopPrizeOf(const DRDragonTreasureOptional& row) { return ArrivingGoods(row.Award); }

OpenActivity DragonTreasure::Activity() const {
  return DrawActivityOf(Const::TableDefine::FestivalActivityType::DragonTreasure);
}

// Works without a running activity too, because DrawActivityOf then supplies the first table row
// of the kind. The table must therefore have such a row.
int32_t DragonTreasure::Content() const { return Activity().row->RelatId; }

// An unset round reads as 0 and becomes 1.
int32_t DragonTreasure::Round() const { return std::max(1, DragonTreasureInfo->baseinfo().round_val()); }

int32_t DragonTreasure::Floor() const {
  // Keeps the floor within the tower: 0 becomes 1, and 7 becomes 5.
  return std::clamp(DragonTreasureInfo->baseinfo().floor_val(), 1, kDragonTopFloor);
}

int32_t DragonTreasure::ChosenPrize() const {
  const int32_t id = DragonTreasureInfo->baseinfo().optional_tableid();
  return Utils::Table::Load<DRDragonTreasureOptional>(id) ? id : 0;  // an update may have removed it
}

bool DragonTreasure::IsLayerReawardReceived(int32_t floor, int32_t slot) const {
  // The record lists slots for the current floor only. On floor 3, each slot of floor 2 counts as
  // received and none of floor 4 does; only floor 3 is looked up.
  if (floor != Floor()) return floor < Floor();
  return Contains(DragonTreasureInfo->baseinfo().reawrds(), slot);
}

Task<bool> DragonTreasure::RpcDragonTreasureData() {
  return AskInto({"rpc_dragon_treasure_info", "", true}, DragonTreasureInfo);
}

Task<std::optional<int32_t>> DragonTreasure::RpcDragonTreasureTurn() {
  const auto turn = co_await Ask<messages::RpcDragonTreasureStart>({"rpc_dragon_treasure_start", "", true});
  if (!turn) co_return std::nullopt;
  DragonTreasureInfo.Change([&](auto& info) {
    *info.mutable_baseinfo() = turn->baseinfo();
    if (turn->iscompleted()) {
      // On completion round_val() already names the new round, so the rounds finished are one
      // fewer: a value of 4 means 3 are done.
      info.mutable_roundinfo()->set_round_progress(turn->baseinfo().round_val() - 1);
      *info.mutable_optionals() = turn->optionals();
    }
    info.mutable_taskinfo()->set_progress(turn->task_progress());
  });
  // The change above may have moved Floor() on, so a caller that needs the floor of this slot must
  // read it before the turn.
  co_return turn->reward_index();
}

Task<bool> DragonTreasure::RpcDragonTreasure0ptional(int32_t id) {
  const bool chosen = co_await AskDone({"rpc_dragon_treasure_optional", id, true});
  if (!chosen) co_return false;
  // The server only confirms the choice, so the id is written here. The event follows the change
  // so that its listeners find the new prize in ChosenPrize.
  DragonTreasureInfo.Change([&](auto& info) { info.mutable_baseinfo()->set_optional_tableid(id); });
  OnDragonOptionChange.Raise();
  co_return true;
}

Task<bool> DragonTreasure::RpcDragonTreasureRoundReceive() {
  const auto rounds =
      co_await Ask<messages::DragonTreasureRoundInfo>({"rpc_dragon_treasure_round_receive", "", true});
  // The answer replaces progress and claimed rewards together, which keeps DragonRounds
  // consistent.
  if (rounds) DragonTreasureInfo.Change([&](auto& info) { *info.mutable_roundinfo() = *rounds; });
  co_return rounds.has_value();
}

Task<bool> DragonTreasure::RpcDragonTreasureTaskReceived() {
  const auto tasks =
      co_await Ask<messages::DragonTreasureTaskInfo>({"rpc_dragon_treasure_task_receive", "", true});
  if (tasks) DragonTreasureInfo.Change([&](auto& info) { *info.mutable_taskinfo() = *tasks; });
  co_return tasks.has_value();
}

Task<bool> DragonTreasure::RpcDragonTreasureShopBuy(int32_t id) {
  const auto bought = co_await Ask<messages::LuckyDrawShop>({"rpc_dragon_treasure_shop_buy", id, true});
  if (!bought) co_return false;
  // buy_cnt() is the total bought and not an increment: an answer of 3 sets the entry to 3,
  // whatever it held.
  DragonTreasureInfo.Change(
      [&](auto& info) { SetTimesBought(*info.mutable_shops(), bought->id(), bought->buy_cnt()); });
  co_return true;
}

Task<bool> DragonTreasure::RpcDragonTreasureGiftBuy(int32_t id) {
  const auto bought = co_await Ask<messages::LuckyDrawShop>({"rpc_dragon_treasure_gift_buy", id, true});
  if (!bought) co_return false;
  DragonTreasureInfo.Change(
      [&](auto& info) { SetTimesBought(*info.mutable_gifts(), bought->id(), bought->buy_cnt()); });
  co_return true;
}
