// The tower: a few tries a day, and as many floors a day as it has. The floors of all days add up, and make
// its enemies stronger.
#include "data/levels/level_preview.h"
#include "data/levels/level_rules.h"
#include "localserver/checks.h"
#include "localserver/limits.h"
#include "localserver/records.h"
#include "localserver/runs.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/level_tables.h"
#include "tables/tower_tables.h"
#include "task.pb.h"
#include "user.pb.h"
#include "util/contains.h"

namespace localserver {
namespace {

using namespace proto::user;

// Keeps the daily tries and floors of the tower and the total that outlasts the day. `Begin` sets
// up a new record through `NewDay`; a run then takes its try in `AdmitToTower` and books its
// floors in `SettleTower`. `stageid` counts the floors climbed today, so what is left is the
// maximum minus that number.
int32_t FloorsLeft(const TowerClimbInfo& tower) { return Utils::Game::GetTowerMaxCount() - tower.stageid(); }

void RequireClimb(const TowerClimbInfo& tower) {
  Require(tower.dailychallengesleftcount() > 0 && FloorsLeft(tower) > 0, errors::TimesMaxLimit);
}

// Checks without changing the record: the try is taken in `AdmitToTower`, so asking twice costs
// nothing.
std::string AnnounceClimb(CallContext& call) {
  RequireClimb(call.player.Get<TowerClimbInfo>());
  return "{}";
}

std::string BuyTry(CallContext& call) {
  auto purchase = call.Read<RpcBuyTowerChallenges>();
  Require(purchase.paymenttype() == kTowerTryByVideo);
  auto& tower = call.player.Change<TowerClimbInfo>();
  // Two limits: the videos of the day, and floors left to climb, as a try would be useless without
  // them.
  Require(
      tower.adwatchcount() < RowOf<DRLevelType>(int32_t(LevelType::Tower)).AdEnergy && FloorsLeft(tower) > 0,
      errors::TimesMaxLimit);
  tower.set_adwatchcount(tower.adwatchcount() + 1);
  tower.set_dailychallengesleftcount(tower.dailychallengesleftcount() + 1);
  *purchase.mutable_info() = tower;
  // The request goes back as the answer, with the changed record filled in.
  return ToJson(purchase);
}

void NewDay(CallContext& call) {
  auto& tower = call.player.Change<TowerClimbInfo>();
  // Read before `Clear`, which wipes the whole record, including the videos watched and the floors
  // of the day.
  const int32_t total = tower.totalstage();
  tower.Clear();
  // Also marks the record as set up, since `Begin` takes a zero here for a new player.
  tower.set_lastupdatetime(call.now);
  tower.set_totalstage(total);
  // Stays at the total of the day's start while `totalstage` grows with the runs of the day.
  tower.set_totalstageyesterday(total);
  tower.set_dailychallengesleftcount(Utils::Game::GetLevelChallengeTimes(LevelType::Tower));
}

void Begin(CallContext& call) {
  if (call.player.Get<TowerClimbInfo>().lastupdatetime() == 0) NewDay(call);
}

constexpr CallRow kCalls[] = {
    {"rpc_tower_climb_get_info", Record<TowerClimbInfo>},
    {"rpc_tower_climb_buy_times", BuyTry},
    {"rpc_tower_climb_start", AnnounceClimb},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = Begin, .new_day = NewDay);

void AdmitToTower(CallContext& call, const DRLevel& level, Run&) {
  Require(Contains(RowOf<DRChallengeData>(1).LevelGroups, level.Id));
  auto& tower = call.player.Change<TowerClimbInfo>();
  // Comes before the subtraction, so the tries left never go below zero here.
  RequireClimb(tower);
  tower.set_dailychallengesleftcount(tower.dailychallengesleftcount() - 1);
  tower.set_todaychallengecount(tower.todaychallengecount() + 1);
}

// The floor on which a run ends counts as climbed only when it was won. A new day has all its floors left.
IntMap SettleTower(CallContext& call, const DRLevel&, const Run& run, const ArgLevelSettle& result) {
  auto& tower = call.player.Change<TowerClimbInfo>();
  const int32_t floor = result.stageid();
  // The floor comes with the result, so it is checked before it counts towards totals or picks a
  // reward.
  Require(floor >= 1 && floor <= Utils::Game::GetTowerMaxCount());
  // Lost on floor 5 gives 4 climbed floors, lost on floor 1 gives none.
  const int32_t climbed = result.victory() ? floor : floor - 1;
  tower.set_totalstage(tower.totalstage() + climbed);
  // A run begun on an earlier day must not use up today's floors. It raises yesterday's total as
  // well: with both totals at 40 and 3 floors climbed, both become 43 and `stageid` stays.
  if (InThisPeriod(call, Period::day, run.begun)) {
    // Floors are counted from 1 in each run. With a maximum of 10 and 7 climbed today, floor 3 is
    // accepted and floor 4 refused, even if it was lost.
    Require(floor <= FloorsLeft(tower));
    tower.set_stageid(tower.stageid() + climbed);
  } else {
    tower.set_totalstageyesterday(tower.totalstageyesterday() + climbed);
  }
  // The floor reached sets this part, won or lost; a victory adds the reward of its row.
  IntMap reward = Utils::Game::GetTowerRewardData(floor);
  if (result.victory()) AddGoods(reward, RowOf<DRChallengeData>(floor).VictoryReward);
  // One per run that climbed anything, not one per floor.
  if (climbed > 0) CountTasks(call, proto::task::PassChallengeLevelCount, 1);
  return reward;
}

}  // namespace localserver
