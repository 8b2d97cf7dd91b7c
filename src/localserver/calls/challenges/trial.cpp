// The hero trial. The heroes' battles return every day and the ladder starts over every week; a stage that
// has been passed before, or that the player has outgrown, can be swept.
#include "data/challenges/trial_tower.h"
#include "engine/core/text.h"
#include "inventory.pb.h"
#include "localserver/checks.h"
#include "localserver/heroes.h"
#include "localserver/limits.h"
#include "localserver/records.h"
#include "localserver/runs.h"
#include "localserver/wallet.h"
#include "tables/level_tables.h"
#include "tables/trial_level_tables.h"
#include "user.pb.h"

namespace localserver {
namespace {

using namespace proto::user;

// Moves the player up a ladder of stages and counts the battles of his heroes. `StartStage` uses
// up a battle and begins a run that remembers its stage; `SettleTrial` later passes that stage,
// while `SweepStage` passes the current one without a battle. Both end in `PassStage`. `stage` and
// `level_id` are set together, with level 0 where the stage has no row or no level. `battles`
// holds the day's counts, and `role_infos` repeats them for the line-up.
void SetStage(TrialInfo& trial, int32_t stage) {
  const auto row = Utils::Table::Load<DRTrialLevel>(stage);
  trial.set_stage(stage);
  trial.set_level_id(row && !row->LevelId.empty() ? row->LevelId.front() : 0);
}

// Refuses when the ladder has no such stage, as after the last one has been passed.
const DRTrialLevel& CurrentStage(const TrialInfo& trial) {
  return RowOf<DRTrialLevel>(trial.stage(), errors::TimesMaxLimit);
}

// Null when an update has removed it.
Row<DRTrialLevel> StageOf(CallContext& call, const Run& run) {
  // `StartStage` stores the stage in `standing`; a run without one is taken to be on the current
  // stage.
  const int64_t stage = run.standing > 0 ? run.standing : call.player.Get<TrialInfo>().stage();
  return Utils::Table::Load<DRTrialLevel>(int32_t(stage));
}

IntMap PassStage(TrialInfo& trial, const DRTrialLevel& stage, bool climbs) {
  // `insert` leaves an existing entry alone, so passing a stage again does not reopen a first
  // reward that was claimed.
  trial.mutable_first_rewards()->insert({stage.Id, 0});
  trial.set_max_stage(std::max(trial.max_stage(), stage.Id));
  // The next stage may lack a row. After a last stage 50 the player stands on 51 with level 0, and
  // `CurrentStage` refuses.
  if (climbs) SetStage(trial, stage.Id + 1);
  return stage.NormalTreasure;
}

// The payload names a hero of the line-up. Returns him.
int32_t UseBattle(CallContext& call, TrialInfo& trial) {
  const int32_t hero = PayloadNumber(call);
  const std::string key = std::to_string(hero);
  Require(trial.role_infos().contains(key));
  int32_t& used = (*trial.mutable_battles())[key];
  // The limit depends on the hero's level. A hero without an entry starts at 0.
  Require(used < TrialBattlesOf(OwnedHero(call, hero).level()), errors::TimesMaxLimit);
  (*trial.mutable_role_infos())[key] = ++used;
  return hero;
}

// Replaces the line-up with the hero ids of a comma-separated payload; an empty payload just
// clears it.
std::string SaveTeam(CallContext& call) {
  auto& trial = call.player.Change<TrialInfo>();
  trial.clear_role_infos();
  if (call.payload.empty()) return ToJson(trial);
  for (const auto key : engine::Split(call.payload, ',')) {
    const int32_t hero = ParseNumber(key);
    OwnedHero(call, hero);
    // The count comes from `battles`, so taking a hero out and putting him back does not restore
    // his battles.
    const int32_t* used = Find(trial.battles(), std::to_string(hero));
    (*trial.mutable_role_infos())[std::to_string(hero)] = used ? *used : 0;
  }
  // Counts heroes after repeated ids have merged into one entry.
  Require(trial.role_infos().size() <= TrialTower::MaxTowerHeroCount, errors::TimesMaxLimit);
  return ToJson(trial);
}

std::string StartStage(CallContext& call) {
  auto& trial = call.player.Change<TrialInfo>();
  // Sets the same stage again, to take its level from the present tables. At the end of the ladder
  // this refuses before a battle is used.
  SetStage(trial, CurrentStage(trial).Id);
  // Settling does not touch this count, so a lost battle stays used.
  const int32_t hero = UseBattle(call, trial);
  TrialStartRes answer;
  *answer.mutable_trial_info() = trial;
  *answer.mutable_revive_info() =
      BeginRun(call, {.level = trial.level_id(), .standing = trial.stage(), .hero = hero});
  return ToJson(answer);
}

std::string SweepStage(CallContext& call) {
  auto& trial = call.player.Change<TrialInfo>();
  Require(MaySweepTrial(trial, call.player.Get<LevelInfo>().level_now()), errors::PreNotFinish);
  // Always climbs, as it is the current stage that is swept. The answer is filled afterwards and
  // shows the next one.
  const IntMap reward = PassStage(trial, CurrentStage(trial), true);
  RetLevelSettle answer;
  *answer.mutable_trail_info() = trial;
  PaySweep(call, reward, "TrialSweep");
  return ToJson(answer);
}

std::string ClaimFirstReward(CallContext& call) {
  const auto& stage = RowOf<DRTrialLevel>(PayloadNumber(call));
  auto& claims = *call.player.Change<TrialInfo>().mutable_first_rewards();
  // No entry means not passed, 0 means ready to claim, 1 means claimed.
  Require(claims.contains(stage.Id), errors::PreNotFinish);
  // Writes the 1 and tests the old value in one step.
  Require(std::exchange(claims[stage.Id], 1) == 0, errors::AlreadyRecieved);
  GrantAward(call, stage.FirstTreasure, "TrialFirstReward");
  return ToJson(call.player.Get<TrialInfo>());
}

void NewDay(CallContext& call) {
  auto& trial = call.player.Change<TrialInfo>();
  trial.clear_battles();
  // The heroes stay in the line-up; their counts return to zero with `battles`.
  for (auto& [hero, used] : *trial.mutable_role_infos()) used = 0;
  // Compares with the last reset, not with a weekday, so a player who was away when the week
  // changed still gets his reset. `max_stage` and the first rewards outlast it.
  if (InThisPeriod(call, Period::week, trial.reset_time())) return;
  trial.set_reset_time(call.now);
  SetStage(trial, 1);
}

// Stage 0 occurs just in a new record, as the ladder starts at 1.
void Begin(CallContext& call) {
  if (call.player.Get<TrialInfo>().stage() == 0) NewDay(call);
}

constexpr CallRow kCalls[] = {
    {"rpc_trial_info", Record<TrialInfo>},
    {"rpc_trial_save_team", SaveTeam},
    {"rpc_trial_start", StartStage},
    {"rpc_trial_sweep", SweepStage},
    {"rpc_trial_first_complete_reward", ClaimFirstReward},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = Begin, .new_day = NewDay);

// Trial battles begin in `StartStage`, so admission by level is refused outright.
void AdmitToTrial(CallContext&, const DRLevel&, Run&) { throw Refusal(errors::NotOpen); }

// The stage alone is not enough: a battle begun on stage 1 last week would match stage 1 of the
// ladder that has started over.
bool IsOnTrialStage(CallContext& call, const Run& run) {
  const auto stage = StageOf(call, run);
  return stage && stage->Id == call.player.Get<TrialInfo>().stage() &&
         InThisPeriod(call, Period::week, run.begun);
}

// The stage on which the battle began is passed. A ladder that has started over meanwhile stays where it is.
IntMap SettleTrial(CallContext& call, const DRLevel&, const Run& run, const ArgLevelSettle& result) {
  const auto stage = StageOf(call, run);
  // A loss changes nothing and pays nothing.
  if (!result.victory() || !stage) return {};
  // Off the current stage the victory still pays and opens the first reward, but does not move the
  // player.
  return PassStage(call.player.Change<TrialInfo>(), *stage, IsOnTrialStage(call, run));
}

}  // namespace localserver
