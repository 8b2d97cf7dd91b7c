// Progress through the normal levels: records, the three chests of each level, milestones and sweeps.
#include "data/levels/level_preview.h"
#include "data/levels/level_rules.h"
#include "framework/build_settings.h"
#include "framework/constants.h"
#include "localserver/checks.h"
#include "localserver/limited_gifts.h"
#include "localserver/limits.h"
#include "localserver/records.h"
#include "localserver/runs.h"
#include "localserver/store.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/level_tables.h"
#include "tables/rewarded_ad_tables.h"
#include "task.pb.h"
#include "user.pb.h"

namespace localserver {
namespace {

using namespace proto::user;
using Const::TableDefine::Level::EffectType;
using Const::TableDefine::Level::PassType;
using Utils::Game::NormalLevelCount, Utils::Game::WaveNumber;

// ---- Settlement

bool Reached(const DRLevel& level, const ArgLevelSettle& result, int32_t condition) {
  // The unit of the condition depends on the pass type. For Clear, both sides go through
  // WaveNumber, so that they are compared on the same scale.
  switch (PassType(level.PassType)) {
    case PassType::Clear:
      return WaveNumber(level, result.level_turn()) >= WaveNumber(level, condition);
    case PassType::KillAmount:
      return result.level_kill() >= condition;
    case PassType::KillBoss:
      return result.level_boss() >= condition;
    case PassType::Survival:
      return result.level_last() >= condition;
  }
  // With any other pass type no condition is ever met, and only a victory brings chests.
  return false;
}

// The last chest marks a level as fully passed, so it takes a victory.
size_t ChestsReached(const DRLevel& level, const ArgLevelSettle& result) {
  // A victory brings every chest, whatever the conditions say.
  if (result.victory()) return kLevelChests;
  // The table may list fewer conditions than there are chests, so its size also bounds the index.
  // Counting stops at the first condition that is not met: with 5 and 10, a value of 7 gives one
  // chest.
  const size_t most = std::min(size_t(kLevelChests - 1), level.PresentsTime.size());
  size_t chests = 0;
  while (chests < most && Reached(level, result, level.PresentsTime[chests])) ++chests;
  return chests;
}

// level * 10 + index of the first chest that has not been claimed.
void UpdateNextChest(LevelInfo& info) {
  int32_t level = 1;
  size_t chest = 0;
  for (const BloodBox& chests : info.blood_box_list()) {
    // If no chest is unclaimed, find returns npos and the size takes its place, which is the index
    // of the next chest to be reached. With level 1 fully claimed and one claimed chest in level
    // 2, the result is 21.
    chest = std::min(chests.state().find(kUnclaimedChest), chests.state().size());
    if (chest < kLevelChests) break;
    ++level;
    chest = 0;
  }
  // When all recorded levels are fully claimed, this names the first chest of the level after
  // them: 30 after two levels.
  info.set_level_box(level * 10 + int32_t(chest));
}

// Entry Id - 1 belongs to level Id, so the list is first filled up with empty entries to reach it.
void RecordChests(LevelInfo& info, const DRLevel& level, const ArgLevelSettle& result) {
  while (info.blood_box_list_size() < level.Id) info.add_blood_box_list();
  BloodBox& chests = *info.mutable_blood_box_list(level.Id - 1);
  // The state has one character for each chest reached. It only grows, and growing leaves the
  // existing characters alone, so a worse result takes no chest away and a better one does not
  // make a claimed chest claimable again.
  chests.mutable_state()->resize(std::max(chests.state().size(), ChestsReached(level, result)),
                                 kUnclaimedChest);
  chests.set_fail_sec(std::max(chests.fail_sec(), result.level_last()));
  // A player who gives up at once leaves a whole wall, which is no record.
  if (result.victory()) chests.set_blood(std::max(chests.blood(), std::min(result.blood(), 100)));
}

// The best values of the level that the player is trying to pass.
void RecordAttempt(LevelInfo& info, const DRLevel& level, const ArgLevelSettle& result) {
  // The waves are compared, but the reported turn itself is stored.
  if (WaveNumber(level, result.level_turn()) > WaveNumber(level, info.level_turn()))
    info.set_level_turn(result.level_turn());
  info.set_level_kill(std::max(info.level_kill(), result.level_kill()));
  info.set_level_last(std::max(info.level_last(), result.level_last()));
  const int32_t bossLeft = result.level_rate();  // 0: no boss was met
  // Less is better here, and a stored 0 means no record yet. After 40, a report of 60 changes
  // nothing and one of 25 replaces it.
  if (bossLeft > 0 && (info.level_rate() == 0 || bossLeft < info.level_rate())) info.set_level_rate(bossLeft);
}

void RecordPass(CallContext& call, LevelInfo& info, const DRLevel& level) {
  LevelEffect& passes = (*info.mutable_effect())[level.Id];
  passes.set_level_id(level.Id);
  passes.set_times(passes.times() + 1);
  // The pass has been counted just above, so the milestone is met by the very victory that
  // completes it.
  if (level.PassTimeReward.Has(passes.times())) CountTasks(call, proto::task::LevelEffectNum, 1);
  info.set_perfect_level(std::max(info.perfect_level(), level.Id));
  // Winning an older level again must not move the player on. The values cleared here belong to
  // the level he was trying, and the next one starts without any.
  if (level.Id == info.level_now()) {
    info.set_level_now(level.Id + 1);
    info.clear_level_turn();
    info.clear_level_kill();
    info.clear_level_rate();
    info.clear_level_last();
  }
  // This is the last level passed: 7 after the first victory on level 7, and still 7 when level 3
  // is won again.
  RaiseTasks(call, proto::task::PassMainLevel, info.level_now() - 1);
}

// ---- Claims

IntMap DoubledForVideo(CallContext& call, const IntMap& reward) {
  const auto limit = Utils::Table::FindItem<DRAdControl>(
      [](auto& row) { return row.Type == int32_t(Const::TableDefine::AdControlType::ChapterBox); });
  // Without a table row the limit is 0.
  UseLimit(call, {"LevelBoxVideo", 0, Period::day}, limit ? limit->TotalChance : 0);
  return Times(reward, 2);
}

std::string ClaimChests(CallContext& call) {
  const auto request = call.Read<LevelBoxAward>();
  auto& info = call.player.Change<LevelInfo>();
  IntMap reward;
  // Marks one chest as claimed and adds its content to the common reward, which is granted once at
  // the end. Callers check the state first, since this does not.
  const auto claim = [&](int32_t level, size_t chest) {
    info.mutable_blood_box_list(level - 1)->mutable_state()->at(chest) = kClaimedChest;
    AddGoods(reward, Utils::Game::ChestReward(RowOf<DRLevel>(level), int32_t(chest)));
  };
  const auto state = [&](int32_t level) { return info.blood_box_list(level - 1).state(); };

  // Claiming everything skips what is not claimable and cannot be doubled for a video. Claiming a
  // single chest names the reason for a refusal instead.
  if (request.level() == kAllLevels) {
    for (int32_t level = 1; level <= std::min(info.blood_box_list_size(), NormalLevelCount()); ++level)
      for (size_t chest = 0; chest < state(level).size(); ++chest)
        if (state(level)[chest] == kUnclaimedChest) claim(level, chest);
    Require(!reward.empty(), errors::NoRewardFind);
  } else {
    const auto chest = size_t(request.box_idx());
    // A negative index becomes a huge size_t and fails the same comparison.
    Require(request.level() >= 1 && chest < kLevelChests);
    // This has to come before the next check, which indexes the list and the state.
    Require(request.level() <= info.blood_box_list_size() && chest < state(request.level()).size(),
            errors::PreNotFinish);
    Require(state(request.level())[chest] == kUnclaimedChest, errors::AlreadyRecieved);
    claim(request.level(), chest);
    if (request.is_ad()) reward = DoubledForVideo(call, reward);
  }
  // Needs the new states, so it follows the claims.
  UpdateNextChest(info);
  GrantAward(call, reward, "LevelBox");
  return Record<LevelInfo>(call);
}

std::string ClaimMilestone(CallContext& call) {
  const TextMap request = PayloadTexts(call);
  const auto& level = RowOf<DRLevel>(ParseNumber(request.Get("levelId")));
  const int32_t times = ParseNumber(request.Get("times"));
  const auto& milestone = RowOf<DRLevelEffect>(level.PassTimeReward.Get(times));
  // Milestones of other types are not paid out by this call.
  Require(EffectType(milestone.Type) == EffectType::Items);
  LevelEffect* passes = Find(*call.player.Change<LevelInfo>().mutable_effect(), level.Id);
  // Without any pass there is no entry, hence the test for null before the count.
  Require(passes && passes->times() >= times, errors::PreNotFinish);
  // Tests and marks in one step. A milestone that was never claimed has no entry yet, and the map
  // creates it as 0.
  Require(std::exchange((*passes->mutable_state())[times], 1) == 0, errors::AlreadyRecieved);
  IntMap reward;
  for (const auto& [item, count] : ReadParts<ItemCount>(milestone, &DRLevelEffect::Parameter))
    reward.Add(item, count);
  GrantAward(call, reward, "LevelEffect");
  return Record<LevelInfo>(call);
}

std::string Sweep(CallContext& call) {
  auto& info = call.player.Change<LevelInfo>();
  // Swept is the highest level passed, or the last one of the tables if the record is beyond it.
  const auto& level =
      RowOf<DRLevel>(std::min(info.perfect_level(), NormalLevelCount()), errors::PreNotFinish);
  const float privilege = Privilege(call, Const::TableDefine::PrivilegeType::SweetNoLimit);
  Require(Utils::Game::HasSweepsLeft(info, privilege), errors::TimesMaxLimit);
  info.set_ms_cnt(info.ms_cnt() + 1);
  Spend(call, {{Const::EnergyID, level.CostEnergy}}, "LevelSweep");
  // Also counts the battle task, while the level task is counted here.
  PaySweep(call, level.SweepDrops, "LevelSweep");
  CountTasks(call, proto::task::MainLevelCount, 1);
  return "{}";
}

void Begin(CallContext& call) {
  auto& info = call.player.Get<LevelInfo>();
  // A set level_now shows that the record has been started, so the rest runs once for a player.
  // The empty chest list then gives 10, the first chest of level 1.
  if (info.level_now() > 0) return;
  call.player.Change<LevelInfo>().set_level_now(1);
  UpdateNextChest(call.player.Change<LevelInfo>());
}

void NewDay(CallContext& call) {
  auto& info = call.player.Change<LevelInfo>();
  info.clear_ms_cnt();
  // DoubleReward counts against this number, so its limit is one per day.
  info.clear_ad_times();
  info.set_reset_time(call.now);
}

constexpr CallRow kCalls[] = {
    {"rpc_level_Box", ClaimChests},
    {"rpc_level_effect_reward", ClaimMilestone},
    {"rpc_main_level_sweep", Sweep},
};
constexpr StorageRow kStorage[] = {{"user", ListRecord<LevelInfo>}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .storage = kStorage, .begin = Begin, .new_day = NewDay);

void AdmitToNormalLevel(CallContext& call, const DRLevel& level, Run&) {
  if (engine::App::State<BuildSettings>().GM) return;  // the console opens and enters any level
  // level_now is the first level not yet passed, so every level up to and including it may be
  // played.
  Require(level.Id <= call.player.Get<LevelInfo>().level_now(), errors::ChapterLock);
}

IntMap SettleNormalLevel(CallContext& call, const DRLevel& level, const Run&, const ArgLevelSettle& result) {
  // A defeat on an older level still records chests, but leaves the attempt values alone, as they
  // belong to level_now.
  auto& info = call.player.Change<LevelInfo>();
  RecordChests(info, level, result);
  if (result.victory())
    RecordPass(call, info, level);
  else if (level.Id == info.level_now())
    RecordAttempt(info, level, result);
  CountTasks(call, proto::task::MainLevelCount, 1);
  OfferGiftsAfterLevel(call, result.victory());

  // Paid for defeats, too.
  IntMap reward = level.JoinReward;
  if (result.victory()) AddGoods(reward, level.VictoryReward);
  // A victory pays the drops of all listed waves, a defeat those up to the wave reached. With
  // entries for 5, 10 and 15, a defeat in wave 12 pays two.
  for (const auto& [wave, drop] : level.RoundReward)
    if (result.victory() || wave <= WaveNumber(level, result.level_turn()))
      AddGoods(reward, RollDrop(call, drop));
  // Nothing is granted here: the caller adds the pickups and pays both together.
  return reward;
}

}  // namespace localserver
