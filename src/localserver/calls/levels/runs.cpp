// The calls of one battle: start, revives, diamond chests, the settlement, and its doubling for a video.
#include "localserver/runs.h"

#include <set>

#include "consts.pb.h"
#include "data/levels/level_rules.h"
#include "data/levels/resurrection_type.h"
#include "data/shop/draw_pools.h"
#include "framework/constants.h"
#include "framework/table_enumerations.h"
#include "localserver/checks.h"
#include "localserver/handbook.h"
#include "localserver/heroes.h"
#include "localserver/records.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "protocol/int_map.h"
#include "tables/enemy_tables.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "tables/wave_tables.h"
#include "task.pb.h"
#include "user.pb.h"

namespace localserver {
namespace {

using namespace proto::user;
using Const::GetTableConst;
using Const::TableDefine::ConstType;
using Utils::Game::TypeOf;
namespace consts = proto::consts;

struct RunRule {
  LevelType type;
  void (*admit)(CallContext&, const DRLevel&);
  IntMap (*settle)(CallContext&, const DRLevel&, const ArgLevelSettle&);
  bool notice;             // the result screen takes the rewards from the reward push, not from the answer
  bool unlimited = false;  // free and repeatable, so pickups count only in a run that the tables reward
};
constexpr RunRule kRunRules[] = {
    {LevelType::Normal, AdmitToNormalLevel, SettleNormalLevel, false},
    {LevelType::Ruins, AdmitToRuins, SettleRuins, false},
    {LevelType::Challenge, AdmitToHeroTrial, SettleHeroTrial, true, true},
    {LevelType::Guild, AdmitToGuildBoss, SettleGuildBoss, true},
    {LevelType::Tower, AdmitToTower, SettleTower, true},
    {LevelType::Trial, AdmitToTrial, SettleTrial, true},
    {LevelType::DailyChallenge, AdmitToDailyLevel, SettleDailyLevel, true},
    {LevelType::DailyActivity, AdmitToDailyLevel, SettleDailyLevel, true},
    {LevelType::Christmas, AdmitToDailyLevel, SettleDailyLevel, true},
    {LevelType::NewYear, AdmitToDailyLevel, SettleDailyLevel, true},
    {LevelType::Chip, AdmitToDailyLevel, SettleDailyLevel, true},
    {LevelType::HeroDebris, AdmitToDailyLevel, SettleDailyLevel, true},
    {LevelType::Pet, AdmitToDailyLevel, SettleDailyLevel, true},
    {LevelType::Gold, AdmitToDailyLevel, SettleDailyLevel, true},
};

const RunRule& RuleOf(const DRLevel& level) {
  for (const RunRule& rule : kRunRules)
    if (rule.type == TypeOf(level)) return rule;
  throw Refusal(errors::NotOpen);
}

struct Run {
  std::string seed;
  int32_t level = 0;
  bool settled = false;
  bool doubled = false;
  IntMap reward;  // what the settlement paid
  DESCRIBE(seed, level, settled, doubled, reward)
};
// The latest runs, oldest first. Only the last one can be unsettled.
struct Runs {
  static constexpr size_t kKept = 8;
  std::vector<Run> all;
  DESCRIBE(all)
};

Run& RunOf(CallContext& call, const std::string& seed) {
  for (Run& run : call.player.Change<Runs>().all)
    if (run.seed == seed) return run;
  throw Refusal(errors::LevelSeedError);
}

const Run& RunInProgress(CallContext& call) {
  const Run& run = RunOf(call, call.player.Get<LevelRevive>().seed());
  Require(!run.settled, errors::LevelSeedError);
  return run;
}

std::string StartLevel(CallContext& call) {
  const auto& level = RowOf<DRLevel>(PayloadNumber(call));
  RuleOf(level).admit(call, level);
  if (level.CostEnergy > 0) Spend(call, {{Const::EnergyID, level.CostEnergy}}, "EnterLevel");
  return ToJson(BeginRun(call, level));
}

std::string Revive(CallContext& call) {
  const LevelType type = TypeOf(RowOf<DRLevel>(RunInProgress(call).level));
  auto& run = call.player.Change<LevelRevive>();
  const int32_t revives = run.revive_advert() + run.revive_coin() + run.revive_gem();
  Require(revives < Utils::Game::GetLevelRebornLimit(type), errors::TimesMaxLimit);
  switch (ResurrectionType(PayloadNumber(call))) {
    case ResurrectionType::AD:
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
  RunInProgress(call);
  const int32_t diamonds = PayloadNumber(call);
  Require(diamonds > 0 && diamonds <= GetTableConst(consts::DiamondTurntableMax));
  auto& today = call.player.Change<DailyInfo>();
  Require(today.turntable_times() < GetTableConst(ConstType::LevelDiamondBox_Limit), errors::TimesMaxLimit);
  today.set_turntable_times(today.turntable_times() + 1);
  Grant(call, {{Const::DiamondID, diamonds}}, "Turntable");
  return "{}";
}

// What lies on a battlefield, by the tables: the goods that enemies drop.
struct Loot {
  std::set<int32_t> items{Const::GoldID};
  Loot() {
    for (const DREnemy& enemy : Utils::Table::LoadAll<DREnemy>()) Add(enemy.Drop);
    for (const DRWaves& wave : Utils::Table::LoadAll<DRWaves>())
      for (auto* drops : {&wave.NormalEnemyDrops, &wave.EliteEnemyDrops, &wave.BOSSDrops}) Add(*drops);
  }
  void Add(const IntList& drops) {
    for (const int32_t drop : drops)
      for (const DrawTier& tier : TiersOf(drop))
        for (const DrawTier::Line& line : tier.lines)
          if (const auto item = Utils::Table::Load<DRItem>(line.item))
            items.insert(item->ItemPointing > 0 ? item->ItemPointing : item->Id);
  }
};

// More gold than this is in no battle: a heap from everyone, and what wheels, cards and helpers give.
int32_t MostGold(const ArgLevelSettle& result) {
  constexpr int64_t kFromAnEnemy = 200, kMostEnemies = 5'000, kOtherwise = 50'000;
  int64_t kills = 0;
  for (const auto& [enemy, count] : result.battle_detail().monster()) kills += count;
  return int32_t(kOtherwise + kFromAnEnemy * std::min(kills, kMostEnemies));
}

// What the run picked up. Refuses goods that lie in no battle, and negative numbers anywhere in the result.
IntMap CheckedPickups(const ArgLevelSettle& result) {
  for (const int64_t number :
       std::initializer_list<int64_t>{result.level_turn(), result.level_kill(), result.level_rate(),
                                      result.level_last(), result.level_boss(), result.boss_kill(),
                                      result.damage(), result.blood(), result.star(), result.stageid()})
    Require(number >= 0);
  for (const auto& [enemy, kills] : result.battle_detail().monster()) Require(kills >= 0);
  IntMap pickups;
  for (const auto& [id, count] : ToIntMap(result.drop_item())) {
    Require(count >= 0 && engine::App::State<Loot>().items.contains(id));
    if (count > 0) pickups.Add(id, id == Const::GoldID ? std::min(count, MostGold(result)) : count);
  }
  for (const int32_t id : result.drop_equip()) {
    Require(engine::App::State<Loot>().items.contains(id));
    pickups.Add(id, 1);
  }
  return pickups;
}

void Pay(CallContext& call, Run& run, const ArgLevelSettle& result) {
  const auto& level = RowOf<DRLevel>(run.level);
  // A tower run ends on another level than the one it started on.
  Require(result.level_now() == level.Id || TypeOf(level) == LevelType::Tower);
  const RunRule& rule = RuleOf(level);
  IntMap reward = CheckedPickups(result);
  const IntMap earned = rule.settle(call, level, result);
  if (rule.unlimited && earned.empty()) reward = {};
  AddGoods(reward, earned);
  if (result.victory()) UpdateSweeps(call);
  run.reward = (rule.notice ? GrantAward : Grant)(call, reward, "LevelPass");
  run.settled = true;
  // Without a level, the client knows that the run is over, even when the answer to this call is lost.
  if (call.player.Get<LevelRevive>().seed() == run.seed) call.player.Change<LevelRevive>().clear_level_now();
  CountTasks(call, proto::task::DefeatMonsterCount, result.level_kill());
  CountTasks(call, proto::task::DefeatBossCount, result.boss_kill());
  RecordHandbook(call, result.battle_detail());
  if (result.victory()) TrainFieldedHeroes(call);
}

// The client repeats a settlement whose answer was lost: it then hears the same rewards and gets nothing
// more.
std::string Settle(CallContext& call) {
  const auto result = call.Read<ArgLevelSettle>();
  Run& run = RunOf(call, result.seed());
  if (!run.settled) Pay(call, run, result);
  RetLevelSettle answer;
  answer.mutable_level_reward()->insert(run.reward.begin(), run.reward.end());
  *answer.mutable_trail_info() = call.player.Get<TrialInfo>();
  *answer.mutable_level_info() = call.player.Get<LevelInfo>();
  *answer.mutable_dailyinfo() = call.player.Get<DailyInfo>();
  return ToJson(answer);
}

std::string DoubleReward(CallContext& call) {
  Run& run = RunOf(call, call.Read<AdLevelSettle>().seed());
  Require(run.settled, errors::PreNotFinish);
  Require(!run.doubled, errors::AlreadyRecieved);
  auto& info = call.player.Change<LevelInfo>();
  Require(info.ad_times() < GetTableConst(ConstType::LevelEndDoubleLimit), errors::TimesMaxLimit);
  info.set_ad_times(info.ad_times() + 1);
  run.doubled = true;
  Grant(call, run.reward, "LevelPassAd");
  return "{}";
}

void NewDay(CallContext& call) {
  if (call.player.Has<LevelRevive>()) call.player.Change<LevelRevive>().clear_revive_today();
}

constexpr CallRow kCalls[] = {
    {"rpc_level_start", StartLevel},
    {"rpc_level_revive", Revive},
    {"rpc_level_diamond_turntable", ClaimTurntableDiamonds},
    {"rpc_level_settle", Settle},
    {"rpc_level_ad_award", DoubleReward},
};
constexpr StorageRow kStorage[] = {{"user", ListRecord<LevelRevive>}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .storage = kStorage, .new_day = NewDay);

const LevelRevive& BeginRun(CallContext& call, const DRLevel& level) {
  const std::string seed = std::to_string(call.random.Next() >> 1);  // fits a signed number
  auto& runs = call.player.Change<Runs>().all;
  std::erase_if(runs, [](const Run& run) { return !run.settled; });
  if (runs.size() >= Runs::kKept) runs.erase(runs.begin());
  runs.push_back({.seed = seed, .level = level.Id, .reward = {}});

  auto& run = call.player.Change<LevelRevive>();
  const int32_t videosToday = run.revive_today();
  run.Clear();
  run.set_seed(seed);
  run.set_level_now(level.Id);
  run.set_revive_today(videosToday);
  return run;
}

}  // namespace localserver
