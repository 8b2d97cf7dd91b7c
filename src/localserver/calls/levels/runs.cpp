// The calls of one battle: start, revives, diamond chests, the settlement, and its doubling for a video.
#include "localserver/runs.h"

#include "consts.pb.h"
#include "data/levels/level_rules.h"
#include "data/levels/resurrection_type.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "framework/enumerations/levels.h"
#include "localserver/calls/levels/battle_results.h"
#include "localserver/checks.h"
#include "localserver/handbook.h"
#include "localserver/heroes.h"
#include "localserver/limits.h"
#include "localserver/records.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/level_tables.h"
#include "task.pb.h"
#include "user.pb.h"

namespace localserver {
namespace {

using namespace proto::user;
using Const::GetTableConst;
using Const::TableDefine::ConstType;
using Utils::Game::TypeOf;
namespace consts = proto::consts;

// Whether a run still counts for what its type is about. The client offers no other to be begun or continued.
using Counts = bool(CallContext& call, const Run& run);
// For types whose runs never go out of date.
bool Always(CallContext&, const Run&) { return true; }
// Makes a rule of a period: the run counts while the period in which it began lasts.
template <Period period>
bool InThe(CallContext& call, const Run& run) {
  return InThisPeriod(call, period, run.begun);
}

// What differs between the types of levels. Starting, settling and withdrawing a run share their
// code and take the rest from here.
struct RunRule {
  Admit* admit;
  Settle* settle;
  Counts* counts;
  // Selects GrantAward instead of Grant in Pay.
  bool notice;  // the rewards are pushed, too
};

// Test levels and types without a case are refused, so no run of them can be started.
RunRule RuleOf(const DRLevel& level) {
  switch (TypeOf(level)) {
    case LevelType::Normal:
      return {AdmitToNormalLevel, SettleNormalLevel, Always, false};
    case LevelType::Ruins:
      return {AdmitToRuins, SettleRuins, IsInRuinsSeason, false};
    case LevelType::Challenge:
      return {AdmitToHeroTrial, SettleHeroTrial, Always, true};
    case LevelType::Guild:
      return {AdmitToGuildBoss, SettleGuildBoss, InThe<Period::day>, true};
    case LevelType::Tower:
      return {AdmitToTower, SettleTower, Always, true};
    case LevelType::Trial:
      return {AdmitToTrial, SettleTrial, IsOnTrialStage, true};
    case LevelType::DailyChallenge:
    case LevelType::DailyActivity:
    case LevelType::Christmas:
    case LevelType::NewYear:
    case LevelType::Chip:
    case LevelType::HeroDebris:
    case LevelType::Pet:
    case LevelType::Gold:
      return {AdmitToDailyLevel, SettleDailyLevel, Always, true};
    case LevelType::Test:
      break;
  }
  throw Refusal(errors::NotOpen);
}

// The latest runs, oldest first. Only the last one can be unsettled.
struct Runs {
  // Settled runs are kept so that a repeated settlement or a later doubling still finds its
  // rewards by the seed.
  static constexpr size_t kKept = 8;
  std::vector<Run> all;
  DESCRIBE(all)
};

// A seed that has dropped out of the list is refused like an unknown one. The reference points
// into the stored vector and must not be used after BeginRun has added or erased runs.
Run& RunOf(CallContext& call, const std::string& seed) {
  for (Run& run : call.player.Change<Runs>().all)
    if (run.seed == seed) return run;
  throw Refusal(errors::LevelSeedError);
}

// Without a level, the client knows that there is no run to begin or to continue, even when it never heard
// the answer to the settlement. One that goes on meanwhile is settled by its seed.
void WithdrawRun(CallContext& call) {
  const auto& shown = call.player.Get<LevelRevive>();
  if (shown.level_now() == 0) return;
  const auto& runs = call.player.Get<Runs>().all;
  const auto run = std::ranges::find(runs, shown.seed(), &Run::seed);
  const auto level = Utils::Table::Load<DRLevel>(shown.level_now());
  // The run is withdrawn if it is gone, settled, without a table row, or no longer counts. The
  // order matters, as the later tests use what the earlier ones found. Only level_now is cleared:
  // the seed stays, and RunInProgress still finds a run that is not settled.
  if (run == runs.end() || run->settled || !level || !RuleOf(*level).counts(call, *run))
    call.player.Change<LevelRevive>().clear_level_now();
}

const Run& RunInProgress(CallContext& call) {
  const Run& run = RunOf(call, call.player.Get<LevelRevive>().seed());
  Require(!run.settled, errors::LevelSeedError);
  return run;
}

std::string StartLevel(CallContext& call) {
  const auto& level = RowOf<DRLevel>(PayloadNumber(call));
  Run run{.level = level.Id};
  // Admission comes before the payment, so a refused start costs no energy. It may still change
  // the run, which is stored only by BeginRun.
  RuleOf(level).admit(call, level, run);
  if (level.CostEnergy > 0) Spend(call, {{Const::EnergyID, level.CostEnergy}}, "EnterLevel");
  return ToJson(BeginRun(call, std::move(run)));
}

std::string Revive(CallContext& call) {
  const LevelType type = TypeOf(RowOf<DRLevel>(RunInProgress(call).level));
  auto& run = call.player.Change<LevelRevive>();
  // All kinds of revives share one limit and one price scale: after one for a video and one for
  // coins, the next is priced with revives = 2.
  const int32_t revives = run.revive_advert() + run.revive_coin() + run.revive_gem();
  Require(revives < Utils::Game::GetLevelRebornLimit(type), errors::TimesMaxLimit);
  switch (ResurrectionType(PayloadNumber(call))) {
    case ResurrectionType::AD:
      // Two counters are kept: revive_today runs across battles until the next day, while
      // revive_advert belongs to this battle.
      Require(run.revive_today() < GetTableConst(ConstType::ADRebornCountLimit), errors::TimesMaxLimit);
      run.set_revive_today(run.revive_today() + 1);
      run.set_revive_advert(run.revive_advert() + 1);
      break;
    case ResurrectionType::Coin:
      Spend(call, {{Const::CoinID, Utils::Game::GetRevivePrice(type, true, revives)}}, "Revive");
      run.set_revive_coin(run.revive_coin() + 1);
      break;
    case ResurrectionType::Diamond:
      Spend(call, {{Const::DiamondID, Utils::Game::GetRevivePrice(type, false, revives)}}, "Revive");
      run.set_revive_gem(run.revive_gem() + 1);
      break;
    default:
      throw Refusal(errors::BadInput);
  }
  return ToJson(run);
}

std::string ClaimTurntableDiamonds(CallContext& call) {
  // Called for its check alone: without an unsettled run it throws.
  RunInProgress(call);
  const int32_t diamonds = PayloadNumber(call);
  // The client names the amount, so it is bounded for each claim here and in number of claims by
  // the daily counter below.
  Require(diamonds > 0 && diamonds <= GetTableConst(consts::DiamondTurntableMax));
  auto& today = call.player.Change<DailyInfo>();
  Require(today.turntable_times() < GetTableConst(ConstType::LevelDiamondBox_Limit), errors::TimesMaxLimit);
  today.set_turntable_times(today.turntable_times() + 1);
  Grant(call, {{Const::DiamondID, diamonds}}, "Turntable");
  return "{}";
}

// The result is taken by value because the check below cuts its numbers in place. Everything after
// it works with the cut numbers.
void Pay(CallContext& call, Run& run, ArgLevelSettle result) {
  const auto& level = RowOf<DRLevel>(run.level);
  // A tower run ends on another level than the one it started on.
  Require(result.level_now() == level.Id || TypeOf(level) == LevelType::Tower);
  CheckBattleResult(level, result);
  const RunRule rule = RuleOf(level);
  CountTasks(call, proto::task::BattleCount, 1);
  IntMap reward = PickupsOf(level, result);
  const IntMap earned = rule.settle(call, level, run, result);
  // A free level that earned nothing pays no pickups either: 50 gold picked up are then dropped.
  if (Utils::Game::IsFree(TypeOf(level)) && earned.empty()) reward = {};
  AddGoods(reward, earned);
  // The rewards are kept with the run, for repeated answers and for doubling.
  run.reward = (rule.notice ? GrantAward : Grant)(call, reward, "LevelPass");
  // Has to precede WithdrawRun, which takes the level off the record because the run is settled.
  run.settled = true;
  WithdrawRun(call);
  const Fallen fallen = FallenIn(result);
  CountTasks(call, proto::task::DefeatMonsterCount, fallen.enemies);
  CountTasks(call, proto::task::DefeatBossCount, fallen.bosses);
  RecordHandbook(call, result.battle_detail());
  const bool climbed = result.stageid() > 1;  // a climb ends with a defeat, after a victory on each floor
  if (result.victory() || climbed) TrainForVictory(call, run.hero);
}

// The client repeats a settlement whose answer was lost: it then hears the same rewards and gets nothing
// more.
std::string SettleLevel(CallContext& call) {
  const auto result = call.Read<ArgLevelSettle>();
  Run& run = RunOf(call, result.seed());
  // The settled mark is what makes a repetition harmless: Pay is skipped, and the answer is filled
  // from the stored rewards.
  if (!run.settled) Pay(call, run, result);
  RetLevelSettle answer;
  answer.mutable_level_reward()->insert(run.reward.begin(), run.reward.end());
  *answer.mutable_trail_info() = call.player.Get<TrialInfo>();
  *answer.mutable_level_info() = call.player.Get<LevelInfo>();
  *answer.mutable_dailyinfo() = ShownDailyInfo(call);
  return ToJson(answer);
}

std::string DoubleReward(CallContext& call) {
  // Looked up by its own seed, so the reward can be doubled even after another run has begun.
  Run& run = RunOf(call, call.Read<AdLevelSettle>().seed());
  Require(run.settled, errors::PreNotFinish);
  Require(!run.doubled, errors::AlreadyRecieved);
  auto& info = call.player.Change<LevelInfo>();
  Require(info.ad_times() < GetTableConst(ConstType::LevelEndDoubleLimit), errors::TimesMaxLimit);
  info.set_ad_times(info.ad_times() + 1);
  // A second request for the same run is refused by this mark, whatever is left of the daily
  // limit.
  run.doubled = true;
  // Grants the stored rewards once more, so 100 gold become 200 in total. The stored amount stays
  // single, and so does the answer to a repeated settlement.
  Grant(call, run.reward, "LevelPassAd");
  return "{}";
}

void Begin(CallContext& call) {
  // Older versions did not note when a run began.
  if (const auto& runs = call.player.Get<Runs>().all; !runs.empty() && runs.back().begun == 0)
    call.player.Change<Runs>().all.back().begun = call.now;
  // Follows the repair of the start time, because some rules decide by it whether the run still
  // counts.
  WithdrawRun(call);
}

void NewDay(CallContext& call) {
  // The test avoids creating a record for a player who has none.
  if (call.player.Has<LevelRevive>()) call.player.Change<LevelRevive>().clear_revive_today();
  // A run that counts only on the day it began, as in the guild's fight, ends here.
  WithdrawRun(call);
}

constexpr CallRow kCalls[] = {
    {"rpc_level_start", StartLevel},
    {"rpc_level_revive", Revive},
    {"rpc_level_diamond_turntable", ClaimTurntableDiamonds},
    {"rpc_level_settle", SettleLevel},
    {"rpc_level_ad_award", DoubleReward},
};
constexpr StorageRow kStorage[] = {{"user", ListRecord<LevelRevive>}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .storage = kStorage, .begin = Begin, .new_day = NewDay);

// Stores a new run as the last one and shows it to the client. Whoever starts a battle gives up
// the one that was not settled.
const LevelRevive& BeginRun(CallContext& call, Run run) {
  run.seed = std::to_string(call.random.Next() >> 1);  // fits a signed number
  run.begun = call.now;

  auto& shown = call.player.Change<LevelRevive>();
  // Clear resets the revive counts of the previous battle, but the videos of today must outlast
  // it, so they are saved before and put back after.
  const int32_t videosToday = shown.revive_today();
  shown.Clear();
  shown.set_seed(run.seed);
  shown.set_level_now(run.level);
  shown.set_hero(run.hero);
  shown.set_revive_today(videosToday);

  auto& runs = call.player.Change<Runs>().all;
  // Keeps the rule that only the last run can be unsettled. Its seed is unknown from now on, and
  // settling it is refused.
  std::erase_if(runs, [](const Run& before) { return !before.settled; });
  // Makes room before the new run is added, so the list never grows beyond kKept.
  if (runs.size() >= Runs::kKept) runs.erase(runs.begin());
  // The run is moved away here, so its fields had to be copied to the shown record before.
  runs.push_back(std::move(run));
  return shown;
}

// Looking at the last run is enough, since no earlier one can be unsettled. Null means that there
// is none, that it is on another level, or that it began on another day. The pointer leads into
// the stored list and lasts until that changes.
Run* TodaysRun(CallContext& call, const DRLevel& level) {
  auto& runs = call.player.Change<Runs>().all;
  const bool running = !runs.empty() && !runs.back().settled && runs.back().level == level.Id;
  return running && InThisPeriod(call, Period::day, runs.back().begun) ? &runs.back() : nullptr;
}

// A sweep has no battle result, so it counts as a battle but adds no defeated enemies to the
// tasks.
void PaySweep(CallContext& call, const IntMap& reward, const std::string& reason) {
  CountTasks(call, proto::task::BattleCount, 1);
  GrantAward(call, reward, reason);
  WithdrawRun(call);  // a swept trial stage has no fight left
}

}  // namespace localserver
