#include "data/levels/levels.h"

#include "data/challenges/daily_levels.h"
#include "data/core/ask_into.h"
#include "data/handbook/bonds.h"
#include "data/handbook/handbooks.h"
#include "data/levels/level_rules.h"
#include "data/levels/resurrection_type.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "data/player/red_dots.h"
#include "framework/constants.h"
#include "platform/goods_events.h"
#include "protocol/int_map.h"
#include "tables/level_tables.h"
#include "user.pb.h"

namespace user = proto::user;

namespace {

// The item that pays for a revive; 0 for a video.
int32_t ReviveCurrency(ResurrectionType type) {
  if (type == ResurrectionType::Coin) return Const::CoinID;
  return type == ResurrectionType::Diamond ? Const::DiamondID : 0;
}

void ReportRevivePurchase(const char* event, int32_t type, TextMap::Entry detail) {
  const int32_t item = ReviveCurrency(ResurrectionType(type));
  if (item == 0) return;
  TextMap pairs = ChannelLogic::GoodsPairs(item, "复活");
  pairs.Set(detail.first, detail.second);
  ChannelLogic::SendShuShuEvent(event, pairs);
}

Task<bool> Succeeds(Call call) {
  const auto answer = co_await AskText(std::move(call));
  co_return answer.has_value();
}

}  // namespace

int32_t Levels::LastPassLevelID() const {
  return std::min(LevelInfo->level_now(), Utils::Game::NormalLevelCount());
}

int32_t Levels::Levelid() const {
  int32_t& chosen = Global<LocalSave>()->Levelid;
  if (Global<GameSession>().gameData->OpenAllLevel) return chosen;
  if (LevelInfo->level_now() == 0) return 1;  // nothing is known yet
  const int32_t last = LastPassLevelID();
  if (chosen < 0 || chosen > last) chosen = last;
  return chosen;
}

void Levels::SetLevelid(int32_t level) {
  const bool any = Global<GameSession>().gameData->OpenAllLevel;
  Global<LocalSave>()->Levelid = any ? level : std::min(level, Utils::Game::NormalLevelCount());
}

int32_t Levels::BestTime(int32_t level) const {
  if (level >= LevelInfo->level_now()) return LevelInfo->level_last();
  return level <= LevelInfo->blood_box_list_size() ? LevelInfo->blood_box_list(level - 1).fail_sec() : 0;
}

Shared<const user::LevelEffect> Levels::GetLevelEffect(int32_t level) const {
  const auto& effects = LevelInfo->effect();
  const auto found = effects.find(level);
  return LevelInfo.Part(found == effects.end() ? nullptr : &found->second);
}

bool Levels::HasReached(int32_t level, int32_t times) const {
  const auto record = GetLevelEffect(level);
  return record && record->times() >= times;
}

int32_t Levels::ChapterSerIndex() const { return LevelInfo->level_box(); }

int32_t Levels::RealBoxIndex() const {
  return ChapterBoxIndex() + std::max(ChapterLevelIndex() - 1, 0) * kLevelChests;
}

// ---- a run

Task<bool> Levels::RpcLevelStart(int32_t level) {
  return AskInto({"rpc_level_start", level, true}, LevelRevive);
}

// A fight that was saved without its run, by an older version, belongs to the one in progress.
bool Levels::HasBegun() const {
  const SaveData& save = *Global<LocalSave>();
  return save.run == LevelRevive->seed() || (save.run.empty() && save.hasFightData);
}

bool Levels::CanResume() const {
  return HasBegun() && Global<LocalSave>()->hasFightData && LevelRevive->level_now() > 0;
}

// Where fights are free, each begins a run of its own. In the ruins an older one would be void once the
// player has moved on.
int32_t Levels::UnusedRun() const {
  const auto level = Utils::Table::Load<DRLevel>(LevelRevive->level_now());
  return level && !HasBegun() && !Utils::Game::IsFree(Utils::Game::TypeOf(*level)) ? level->Id : 0;
}

Task<bool> Levels::RpcLevelRevive(int32_t type) {
  const Call call{"rpc_level_revive", type, true};
  try {
    const auto run = co_await AskOrThrow<user::LevelRevive>(call);
    if (!run) co_return false;
    LevelRevive.Store(*run);
    ReportRevivePurchase("GamePpropsPurchases_BuySuccess", type, {"is_dayshop", "false"});
    co_return true;
  } catch (const std::exception& failure) {
    ReportRevivePurchase("GamePpropsPurchases_BuyFailed", type, {"BuyFailedReason", failure.what()});
    ProcessServerException(call, std::current_exception());
  }
  co_return false;
}

Task<bool> Levels::RpcLevelDiamondTurntable(int32_t diamonds) {
  return Succeeds({"rpc_level_diamond_turntable", diamonds, true});
}

Task<std::optional<user::RetLevelSettle>> Levels::SendSettlement(user::ArgLevelSettle result) {
  result.set_seed(LevelRevive->seed());
  const Call call{"rpc_level_settle", result, true};
  try {
    auto answer = co_await AskOrThrow<user::RetLevelSettle>(call);
    LevelRevive.Change([](auto& run) { run.clear_level_now(); });
    Global<LocalSave>().ClearFightData();  // whoever closes the game now must not fight it again
    if (answer) Global<GameSession>().battleData->LevelRewards = ToIntMap(answer->level_reward());
    co_return answer;
  } catch (const std::exception&) {
    ProcessServerException(call, std::current_exception());
    throw;
  }
}

Task<> Levels::RefreshHandbook() {
  co_await Global<Handbooks>().Reload();
  Spawn(Global<Bonds>().RpcGetBondInfo());
}

Task<std::optional<IntMap>> Levels::RpcLevelSettle(user::ArgLevelSettle result) {
  const auto answer = co_await SendSettlement(std::move(result));
  if (!answer) co_return std::nullopt;
  Global<DailyLevels>().DailyInfo.Store(*answer);
  if (LevelInfo.Store(*answer)) Spawn(RefreshHandbook());
  co_return ToIntMap(answer->level_reward());
}

Task<bool> Levels::RpcLevelSettleADReward() {
  user::AdLevelSettle request;
  request.set_seed(LevelRevive->seed());
  const bool paid = co_await Succeeds({"rpc_level_ad_award", request, true});
  // The answer carries no record.
  if (paid) LevelInfo.Change([](auto& info) { info.set_ad_times(info.ad_times() + 1); });
  co_return paid;
}

// ---- between runs

Task<bool> Levels::AskLevelInfo(Call call) { return AskInto(std::move(call), LevelInfo); }

Task<bool> Levels::RpcLevelInfo(bool overlay) { return AskLevelInfo({"rpc_level_Info", {}, overlay}); }

Task<bool> Levels::RpcLevelBox(bool isdouble, int32_t level, int32_t boxIdx) {
  user::LevelBoxAward request;
  request.set_level(level);
  request.set_box_idx(boxIdx);
  request.set_is_ad(isdouble);
  return AskLevelInfo({"rpc_level_Box", request, true});
}

Task<bool> Levels::RpcSweetReward() { return Succeeds({"rpc_main_level_sweep", "", true}); }

Task<bool> Levels::RpcLevelEffectReward(int32_t level, int32_t times) {
  const StringIntMap request{{"times", times}, {"levelId", level}};
  return AskLevelInfo({"rpc_level_effect_reward", engine::WriteRecord(request), true});
}

Task<bool> Levels::RpcPatrolGain(PatrolGain kind) {
  const bool gained = co_await AskLevelInfo({"rpc_patrol_gain", int32_t(kind), true});
  if (!gained) co_return false;
  ChannelLogic::SendShuShuEvent("patrol", {{"patrolReward_get_type", std::to_string(int32_t(kind))}});
  if (kind == PatrolGain::Collect) UpdateRedHot(RedDotType::Patrol);
  co_return true;
}
