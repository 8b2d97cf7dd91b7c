// Levels with a few attempts a day: the daily challenge, the resource levels and the gold mine.
#include "data/levels/level_preview.h"
#include "data/levels/level_rules.h"
#include "framework/constants.h"
#include "localserver/checks.h"
#include "localserver/records.h"
#include "localserver/runs.h"
#include "localserver/schedule.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/level_tables.h"
#include "task.pb.h"
#include "user.pb.h"

namespace localserver {
namespace {

using namespace proto::user;
using Utils::Game::TypeOf;

LevelTypeInfo& TodayOf(CallContext& call, const DRLevel& level) {
  return (*call.player.Change<DailyInfo>().mutable_type_infos())[level.Type];
}

const DRLevelSpecialTime& VariantOf(const DRLevel& level) {
  const auto& variants = Utils::Table::Group(&DRLevelSpecialTime::LevelID, level.Id);
  Require(!variants.empty(), errors::NotOpen);
  return *variants.front();
}

// A gold level pays for every kill, and remembers its best yield for sweeps.
IntMap SettleGoldLevel(CallContext& call, const DRLevel& level, const ArgLevelSettle& result) {
  const int32_t bosses = result.boss_kill();
  const IntMap reward =
      Utils::Game::GetGoldLevelRewardData(level, result.level_kill() - bosses, bosses, call.random);
  auto& best = (*TodayOf(call, level).mutable_difficulty())[VariantOf(level).Difficulty];
  best.set_gold_highest(std::max(best.gold_highest(), reward.Get(Const::GoldID)));
  best.set_star_highest(std::max(best.star_highest(), result.star()));
  return reward;
}

// Pays a level that has been won before, for one attempt and without a battle.
std::string Sweep(CallContext& call) {
  const auto& level = RowOf<DRLevel>(call.Read<RpcLevelSweep>().id());
  const LevelTypeInfo today = TodayOf(call, level);
  Require(today.can_sweep(), errors::PreNotFinish);
  IntMap reward = level.JoinReward;
  if (TypeOf(level) == LevelType::Gold) {
    const auto* best = Find(today.difficulty(), VariantOf(level).Difficulty);
    Require(best, errors::PreNotFinish);
    reward.Add(Const::GoldID, best->gold_highest());
  }
  AdmitToDailyLevel(call, level);
  if (level.CostEnergy > 0) Spend(call, {{Const::EnergyID, level.CostEnergy}}, "LevelSweep");
  GrantAward(call, reward, "LevelSweep");
  RetLevelSettle answer;
  *answer.mutable_dailyinfo() = call.player.Get<DailyInfo>();
  return ToJson(answer);
}

void NewDay(CallContext& call) {
  auto& info = call.player.Change<DailyInfo>();
  info.set_reset_time(call.now);
  info.clear_turntable_times();
  for (auto& [type, today] : *info.mutable_type_infos()) {
    today.clear_times();
    today.clear_buy_times();
    today.clear_challenge_data();
  }
}

constexpr CallRow kCalls[] = {
    {"rpc_day_challenge_info", Record<DailyInfo>},
    {"rpc_level_sweep", Sweep},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .new_day = NewDay);

void AdmitToDailyLevel(CallContext& call, const DRLevel& level) {
  if (TypeOf(level) == LevelType::Christmas || TypeOf(level) == LevelType::NewYear)
    Require(
        ActivityWindow(call, Const::TableDefine::FestivalActivityType::DungeonLevel, level.Type).has_value(),
        errors::NotOpen);
  Require(PlayerLevel(call) >= VariantOf(level).NeedLv, errors::LevelNotEnough);
  LevelTypeInfo& today = TodayOf(call, level);
  Require(today.times() < Utils::Game::GetLevelChallengeTimes(TypeOf(level)) + today.buy_times(),
          errors::TimesMaxLimit);
  today.set_times(today.times() + 1);
  const bool challenge = TypeOf(level) == LevelType::DailyChallenge;
  CountTasks(call, challenge ? proto::task::DailyChallengeCount : proto::task::DailyLevelCount, 1);
}

IntMap SettleDailyLevel(CallContext& call, const DRLevel& level, const ArgLevelSettle& result) {
  IntMap reward = TypeOf(level) == LevelType::Gold ? SettleGoldLevel(call, level, result) : IntMap{};
  if (!result.victory()) return reward;
  TodayOf(call, level).set_can_sweep(true);
  CountTasks(call, proto::task::PassChallengeLevelCount, 1);
  AddGoods(reward, level.JoinReward);
  return reward;
}

}  // namespace localserver
