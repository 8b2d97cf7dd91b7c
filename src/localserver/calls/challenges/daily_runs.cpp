// Levels with a few attempts a day: the daily challenge, the resource levels and the gold mine.
#include "data/activities/activities.h"
#include "data/challenges/challenge_chests.h"
#include "data/levels/level_preview.h"
#include "data/levels/level_rules.h"
#include "framework/build_settings.h"
#include "framework/constants.h"
#include "localserver/calls/levels/battle_results.h"
#include "localserver/checks.h"
#include "localserver/claims.h"
#include "localserver/limits.h"
#include "localserver/runs.h"
#include "localserver/schedule.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/level_tables.h"
#include "task.pb.h"
#include "user.pb.h"
#include "util/collections.h"
#include "util/contains.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using namespace proto::user;
using Utils::Game::TypeOf;

// The key is the type, so all levels of a type share their attempts and progress. The entry is
// created when missing.
LevelTypeInfo& TodayOf(CallContext& call, const DRLevel& level) {
  return (*call.player.Change<DailyInfo>().mutable_type_infos())[level.Type];
}

// Levels that the player has won before, and may therefore sweep.
struct WonDailyLevels {
  IntList ids;
  DESCRIBE(ids)
};

// For callers that cannot go on without a variant. A level that has none counts as closed.
const DRLevelSpecialTime& OpenVariant(const DRLevel& level) {
  const auto variant = Utils::Game::VariantOf(level);
  Require(bool(variant), errors::NotOpen);
  return *variant;
}

Row<DRLevelSpecialTime> TodaysVariant(CallContext& call, LevelType type, int32_t progress) {
  return Utils::Game::OfferedVariant(type, progress, Utils::TimeHelp::TimeStampToDateTime(call.now).Day);
}

// The difficulties of the gold mine are all on offer; of other types there is one level at a time.
bool OfferedToday(CallContext& call, const DRLevel& level) {
  if (TypeOf(level) == LevelType::Gold) return true;
  // The offer depends on both the player's main level and the calendar day, so winning a main
  // level can change it within a day.
  const auto offered = TodaysVariant(call, TypeOf(level), call.player.Get<LevelInfo>().level_now());
  return offered && offered->LevelID == level.Id;
}

// A victory counts for the next strength, too: whoever wins a main level between two tries keeps his sweep.
bool MaySweep(CallContext& call, const DRLevel& level) {
  const IntList& won = call.player.Get<WonDailyLevels>().ids;
  if (Contains(won, level.Id)) return true;
  const auto variant = Utils::Game::VariantOf(level);
  // Looks one strength down. If the variants start at progress 10 and 20, the level for 20 asks
  // what is on offer today at progress 19 and accepts a victory there.
  const auto weaker = variant ? TodaysVariant(call, TypeOf(level), variant->Progress - 1) : nullptr;
  return weaker && Contains(won, weaker->LevelID);
}

void RequireOffered(CallContext& call, const DRLevel& level) {
  // Skips the tests of festival, player level and offer, but UseAttempt still counts the attempts.
  if (engine::App::State<BuildSettings>().GM) return;  // the console opens and enters any level
  if (TypeOf(level) == LevelType::Christmas || TypeOf(level) == LevelType::NewYear)
    Require(
        ActivityWindow(call, Const::TableDefine::FestivalActivityType::DungeonLevel, level.Type).has_value(),
        errors::OutDate);
  // Applies to gold levels too: OfferedToday lets all of them through, but here they still need a
  // variant and its player level.
  Require(PlayerLevel(call) >= OpenVariant(level).NeedLv, errors::LevelNotEnough);
  Require(OfferedToday(call, level), errors::NotOpen);
}

// Twice as much if a festival doubled this type of level when the reward was fought for.
IntMap WithActivityBonus(const DRLevel& level, const IntMap& reward, int64_t fought) {
  // Goes by the time of the fight, not of the payment. The first festival that fits ends the
  // search, so two at once still pay double, not fourfold.
  for (const ActivityRun& run : RunsAt(Const::TableDefine::FestivalActivityType::DoubleChallenge, fought))
    if (Contains(DoubledLevelTypes(*run.row, fought - run.begin), level.Type)) return Times(reward, 2);
  return reward;
}

// A resource level pays its first chest with every victory. The daily challenge's chests are claimed apart.
IntMap VictoryReward(const DRLevel& level) {
  IntMap reward = level.JoinReward;
  if (TypeOf(level) != LevelType::DailyChallenge && TypeOf(level) != LevelType::Gold)
    AddGoods(reward, level.ChallengeRewardBox1);
  return reward;
}

// A gold level pays for every kill. Played to its end, it remembers for sweeps what its best run brought,
// with the gold that was picked up.
IntMap SettleGoldLevel(CallContext& call, const DRLevel& level, const ArgLevelSettle& result) {
  constexpr int32_t kMostStars = 5;
  const auto variant = Utils::Game::VariantOf(level);
  if (!variant) return {};  // an update has closed it during the fight: only what was picked up counts
  // The most enemies the variant can hold: index 0 for ordinary ones, 1 for bosses. A kind that
  // the table leaves out counts as 0.
  const auto most = [&](size_t kind) {
    return kind < variant->EnemyNum.size() ? variant->EnemyNum[kind] : 0;
  };
  // Kills include the bosses, and both are capped by the variant. With room for 50 and 2, a report
  // of 45 kills and 3 bosses pays 2 bosses and 43 others.
  const int32_t bosses = std::min(result.boss_kill(), most(1));
  const int32_t others = std::min(result.level_kill() - bosses, most(0));
  const IntMap reward = Utils::Game::GetGoldLevelRewardData(level, others, bosses, call.random);
  // A lost battle is paid for its kills but leaves the best values as they are.
  if (!result.victory()) return reward;
  auto& best = (*TodayOf(call, level).mutable_difficulty())[variant->Difficulty];
  // Taken before any festival bonus. Sweep applies the bonus of its own day, which would otherwise
  // count twice.
  const int32_t haul = reward.Get(Const::GoldID) + PickupsOf(level, result).Get(Const::GoldID);
  best.set_gold_highest(std::max(best.gold_highest(), haul));
  // The old best is the lower limit, so stars do not fall: 3 after a best of 4 stays 4, and 7
  // becomes 5. The stored value has to stay within kMostStars, as std::clamp needs its lower limit
  // not above the upper one.
  best.set_star_highest(std::clamp(result.star(), best.star_highest(), kMostStars));
  return reward;
}

// Raises the best values, by which the chests open. A victory opens all of them.
void RecordProgress(ChallengeProgress& best, const DRLevel& level, const ArgLevelSettle& result) {
  constexpr int32_t kWholeBoss = 100;
  // The last step of the chests. A victory lifts turn, kills, rate and last to it, whichever of
  // them the level's chests go by.
  const int32_t least = result.victory() && !level.PresentsTime.empty() ? level.PresentsTime.back() : 0;
  // A turn counts only if the level has a wave number for it.
  const int32_t wave = Utils::Game::WaveNumber(level, result.level_turn()) > 0 ? result.level_turn() : 0;
  // The report gives what the boss has left, the record what he has lost: 30 left is stored as 70.
  // A report of 0 adds nothing by itself.
  const int32_t boss_lost = result.level_rate() > 0 ? kWholeBoss - result.level_rate() : 0;
  best.set_level_turn(std::max({best.level_turn(), wave, least}));
  best.set_level_kill(std::max({best.level_kill(), result.level_kill(), least}));
  best.set_level_rate(std::max({best.level_rate(), boss_lost, least}));
  best.set_level_last(std::max({best.level_last(), result.level_last(), least}));
  best.set_level_boss(std::max(best.level_boss(), result.level_boss()));
  if (result.victory()) best.set_level_done(1);
}

// The bits are laid out as in level_gain, with the first chest as bit 0: the first and third
// chests give 1 + 4 = 5. Chests already claimed are included. SettleDailyLevel relies on the
// shared layout.
int32_t ReachedChests(const DRLevel& level, const ChallengeProgress& progress) {  // as bits
  int32_t reached = 0;
  for (int32_t chest = 0; chest < kChallengeChests; ++chest)
    if (StateOfChest(level, chest, progress) != ChestState::Lock) reached |= 1 << chest;
  return reached;
}

void UseAttempt(CallContext& call, const DRLevel& level) {
  RequireOffered(call, level);
  LevelTypeInfo& today = TodayOf(call, level);
  // Bought attempts add to the daily number: with 2 a day and 1 bought, the third try passes and
  // the fourth is refused.
  Require(today.times() < Utils::Game::GetLevelChallengeTimes(TypeOf(level)) + today.buy_times(),
          errors::TimesMaxLimit);
  // Counted on entry, so a battle that is lost or broken off has used its attempt as well.
  today.set_times(today.times() + 1);
  const bool challenge = TypeOf(level) == LevelType::DailyChallenge;
  CountTasks(call, challenge ? proto::task::DailyChallengeCount : proto::task::DailyLevelCount, 1);
}

std::string Info(CallContext& call) { return ToJson(ShownDailyInfo(call)); }

// Pays a level that has been won before, for one attempt and without a battle.
std::string Sweep(CallContext& call) {
  const auto& level = RowOf<DRLevel>(call.Read<RpcLevelSweep>().id());
  // A copy, unlike the references elsewhere. It is used to look up the best gold run.
  const LevelTypeInfo today = TodayOf(call, level);
  Require(MaySweep(call, level), errors::PreNotFinish);
  IntMap reward = VictoryReward(level);
  if (TypeOf(level) == LevelType::Gold) {
    // For gold, having won is not enough: the sweep pays the best haul of this very difficulty, so
    // there must be a record of one.
    const auto* best = Find(today.difficulty(), OpenVariant(level).Difficulty);
    Require(best, errors::PreNotFinish);
    if (best->gold_highest() > 0) reward.Add(Const::GoldID, best->gold_highest());
  }
  UseAttempt(call, level);
  if (level.CostEnergy > 0) Spend(call, {{Const::EnergyID, level.CostEnergy}}, "LevelSweep");
  if (TypeOf(level) == LevelType::DailyChallenge) {
    // Stands in for a battle. A bare victory is enough for RecordProgress to open all chests,
    // which are then claimed as after a fight.
    ArgLevelSettle won;
    won.set_victory(true);
    ChallengeProgress& progress = *TodayOf(call, level).mutable_challenge_data();
    RecordProgress(progress, level, won);
    // A battle that goes on meanwhile must not bring the same chests again after midnight.
    if (Run* run = TodaysRun(call, level)) run->standing = ReachedChests(level, progress);
  }
  CountTasks(call, proto::task::PassChallengeLevelCount, 1);
  // A sweep has no begin of its own, so the festival bonus goes by the present time.
  PaySweep(call, WithActivityBonus(level, reward, call.now), "LevelSweep");
  RetLevelSettle answer;
  *answer.mutable_dailyinfo() = ShownDailyInfo(call);
  return ToJson(answer);
}

std::string BuyAttempt(CallContext& call) {
  const auto& rules = RowOf<DRLevelType>(int32_t(LevelType::DailyChallenge));
  // Attempts are sold for the daily challenge alone, so the entry is found by that type and not by
  // a level in the request.
  LevelTypeInfo& today = (*call.player.Change<DailyInfo>().mutable_type_infos())[rules.Id];
  Require(today.buy_times() < rules.PayTimes, errors::TimesMaxLimit);
  today.set_buy_times(today.buy_times() + 1);
  Spend(call, rules.Price, "DailyChallengeBuyCount");
  return Info(call);
}

std::string ClaimChest(CallContext& call) {
  const auto request = call.Read<ChallengeGainArgs>();
  const auto& level = RowOf<DRLevel>(request.level_id());
  Require(TypeOf(level) == LevelType::DailyChallenge);
  Require(request.level_gain() >= 1 && request.level_gain() <= kChallengeChests);
  // Chests can be claimed for a level on offer today. What is left from an earlier day goes out
  // through MailChests.
  RequireOffered(call, level);
  // The request counts chests from 1, the code from 0: chest 3 becomes index 2 and sets the bit
  // with value 4.
  const int32_t chest = request.level_gain() - 1;
  ChallengeProgress& progress = *TodayOf(call, level).mutable_challenge_data();
  const ChestState state = StateOfChest(level, chest, progress);
  RequireClaimable(state == ChestState::Normal, state == ChestState::Reward);
  progress.set_level_gain(progress.level_gain() | (1 << chest));
  // The doubling for the ad and that of a festival multiply: 10 of an item become 20 here and 40
  // with the bonus.
  const IntMap reward = Times(Utils::Game::ChestReward(level, chest), request.ad_reward() ? 2 : 1);
  GrantAward(call, WithActivityBonus(level, reward, call.now), "DailyChallengeBox");
  return Info(call);
}

// The chests that were reached on a day that is over, and not opened, come by mail.
void MailChests(CallContext& call, const DRLevel& level, const ChallengeProgress& progress, int64_t fought) {
  // Gathers the chests that are reached but unclaimed into one payment. The bonus goes by the day
  // of the fight, whereas ClaimChest goes by the time of the claim.
  IntMap left;
  for (int32_t chest = 0; chest < kChallengeChests; ++chest)
    if (StateOfChest(level, chest, progress) == ChestState::Normal)
      AddGoods(left, Utils::Game::ChestReward(level, chest));
  MailUnclaimed(call, WithActivityBonus(level, left, fought));
}

void MailLastChests(CallContext& call) {
  const DailyInfo& last = call.player.Get<DailyInfo>();
  const auto* played = Find(last.type_infos(), int32_t(LevelType::DailyChallenge));
  // The record does not name its level, so the offer of that day is worked out again, from the
  // stored reset time instead of the present one.
  const auto offered =
      Utils::Game::OfferedVariant(LevelType::DailyChallenge, call.player.Get<LevelInfo>().level_now(),
                                  Utils::TimeHelp::TimeStampToDateTime(last.reset_time()).Day);
  const auto level = offered ? Utils::Table::Load<DRLevel>(offered->LevelID) : Row<DRLevel>();
  if (played && level) MailChests(call, *level, played->challenge_data(), last.reset_time());
}

void NewDay(CallContext& call) {
  // Has to come first: it reads the chest progress and the reset time of the last day, which are
  // overwritten below.
  MailLastChests(call);
  auto& info = call.player.Change<DailyInfo>();
  info.set_reset_time(call.now);
  info.clear_turntable_times();
  // The best results by difficulty are kept, as later sweeps of gold levels pay by them.
  for (auto& [type, today] : *info.mutable_type_infos()) {
    today.clear_times();
    today.clear_buy_times();
    today.clear_challenge_data();
  }
}

constexpr CallRow kCalls[] = {
    {"rpc_day_challenge_info", Info},
    {"rpc_day_challenge_gems", BuyAttempt},
    {"rpc_day_challenge_gain", ClaimChest},
    {"rpc_level_sweep", Sweep},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .new_day = NewDay);

DailyInfo ShownDailyInfo(CallContext& call) {
  // Works on a copy, so the sweep flag is computed afresh for each answer and not stored. Types
  // without an entry yet are not listed.
  DailyInfo info = call.player.Get<DailyInfo>();
  for (auto& [type, today] : *info.mutable_type_infos())
    today.set_can_sweep(std::ranges::any_of(
        Utils::Game::GetLevelTables(LevelType(type)),
        [&](const DRLevel* level) { return OfferedToday(call, *level) && MaySweep(call, *level); }));
  return info;
}

void AdmitToDailyLevel(CallContext& call, const DRLevel& level, Run& run) {
  UseAttempt(call, level);
  // Remembers which chests were open before the battle, in case it ends after midnight, when the
  // day's progress has been cleared.
  run.standing = ReachedChests(level, TodayOf(call, level).challenge_data());
}

IntMap SettleDailyLevel(CallContext& call, const DRLevel& level, const Run& run,
                        const ArgLevelSettle& result) {
  IntMap reward = TypeOf(level) == LevelType::Gold ? SettleGoldLevel(call, level, result) : IntMap{};
  if (TypeOf(level) == LevelType::DailyChallenge) {
    const bool today = InThisPeriod(call, Period::day, run.begun);
    ChallengeProgress late;
    // A battle from an earlier day gets a record of its own, in which the chests reached before it
    // count as claimed, as they were mailed when the day changed. If the first two were open (bits
    // 3) and the battle reaches the third, the third alone is mailed.
    late.set_level_gain(int32_t(run.standing));
    RecordProgress(today ? *TodayOf(call, level).mutable_challenge_data() : late, level, result);
    if (!today) MailChests(call, level, late, run.begun);
  }
  if (result.victory()) {
    // This list is what MaySweep looks at. A victory opens the sweep from then on, and NewDay does
    // not clear it.
    Utils::Collections::ListAdd(call.player.Change<WonDailyLevels>().ids, level.Id);
    CountTasks(call, proto::task::PassChallengeLevelCount, 1);
    AddGoods(reward, VictoryReward(level));
  }
  // The festival of the time when the battle began decides, even if it has ended since.
  return WithActivityBonus(level, reward, run.begun);
}

}  // namespace localserver
