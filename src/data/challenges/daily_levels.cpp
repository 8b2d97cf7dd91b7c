/*
 * Answers questions about today's attempts from the held daily record and sends the calls that
 * change it. The getters all start from LevelTypeData, so a level type without an entry is handled
 * there once. Claims and loads write straight into DailyInfo, while settlements go through
 * Levels::SendSettlement first and then store what the answer carries. Where the answer may leave
 * the daily record as it was, Changed is raised by hand.
 */
#include "data/challenges/daily_levels.h"

#include "data/challenges/tower_climb.h"
#include "data/challenges/trial_tower.h"
#include "data/core/ask_into.h"
#include "data/core/loads.h"
#include "data/levels/levels.h"
#include "data/player/game_session.h"
#include "framework/constants.h"
#include "framework/enumerations/levels.h"
#include "platform/goods_events.h"
#include "protocol/int_map.h"
#include "tables/level_tables.h"
#include "user.pb.h"

namespace user = proto::user;

Shared<const user::LevelTypeInfo> DailyLevels::LevelTypeData(LevelType type) const {
  return DailyInfo.Part(Find(DailyInfo->type_infos(), int32_t(type)));
}

Shared<const user::ChallengeProgress> DailyLevels::LevelTypeChallengeProgress(LevelType type) const {
  const auto today = LevelTypeData(type);
  // Protobuf returns a default message for an unset field. The has_ check turns that into null, so
  // callers can tell no data from zero progress.
  return DailyInfo.Part(today && today->has_challenge_data() ? &today->challenge_data() : nullptr);
}

int32_t DailyLevels::LevelTypeTimes(LevelType type) const {
  const auto today = LevelTypeData(type);
  return today ? today->times() : 0;
}

int32_t DailyLevels::LevelTypeBuyTimes(LevelType type) const {
  const auto today = LevelTypeData(type);
  return today ? today->buy_times() : 0;
}

bool DailyLevels::LevelTypeCanSweep(LevelType type) const {
  const auto today = LevelTypeData(type);
  return today && today->can_sweep();
}

int32_t DailyLevels::TriesLeft(LevelType type) const {
  // Take three free attempts and two bought. After one use, 2 are left and the bought ones are not
  // shown; after four, free is -1 and -1 + 2 leaves 1; after five, none.
  const int32_t free = Utils::Game::GetLevelChallengeTimes(type) - LevelTypeTimes(type);
  return free > 0 ? free : std::max(0, free + LevelTypeBuyTimes(type));
}

bool DailyLevels::MayFight(const DRLevel& level) const {
  // The unused run counts just for its own level, not for others of the same type.
  return TriesLeft(Utils::Game::TypeOf(level)) > 0 || Global<Levels>().UnusedRun() == level.Id;
}

// Uses AskOrThrow because the text of the failure belongs in the report. Having caught the
// exception itself, it must also hand it to ProcessServerException. An empty answer returns false
// and reports neither event.
Task<bool> DailyLevels::RpcDayChallengeGems() {
  TextMap report = ChannelLogic::GoodsPairs(Const::DiamondID, "挑战次数");
  const Call call{"rpc_day_challenge_gems", "", true};
  try {
    const auto info = co_await AskOrThrow<user::DailyInfo>(call);
    if (!info) co_return false;
    DailyInfo.Store(*info);
    report.Set("is_dayshop", "false");
    ChannelLogic::SendShuShuEvent("GamePpropsPurchases_BuySuccess", report);
    co_return true;
  } catch (const std::exception& failure) {
    report.Set("BuyFailedReason", failure.what());
    ChannelLogic::SendShuShuEvent("GamePpropsPurchases_BuyFailed", report);
    ProcessServerException(call, std::current_exception());
  }
  co_return false;
}

Task<bool> DailyLevels::RpcDayChallengeGain(int32_t level, int32_t chest, bool doubled) {
  user::ChallengeGainArgs request;
  request.set_level_id(level);
  // Sent as given, counted from 1. StateOfChest counts from 0, so its chest 0 is chest 1 here.
  request.set_level_gain(chest);
  request.set_ad_reward(doubled);
  return AskInto({"rpc_day_challenge_gain", request, true}, DailyInfo);
}

Task<bool> DailyLevels::RpcDayChallengeInfo() { return LoadInto({"rpc_day_challenge_info"}, DailyInfo); }

Task<bool> DailyLevels::RpcLevelSweep(int32_t level, int32_t difficulty) {
  user::RpcLevelSweep request;
  request.set_id(level);
  request.set_difficulty(difficulty);
  const auto answer = co_await Ask<user::RetLevelSettle>({"rpc_level_sweep", request, true});
  // If Store returns false, listeners still hear of the sweep, with the record as it stands.
  if (answer && !DailyInfo.Store(*answer)) DailyInfo.Changed.Raise(*DailyInfo);
  co_return answer.has_value();
}

Task<bool> DailyLevels::RpcDayChallengeDone(user::ArgLevelSettle result) {
  const auto answer = co_await Global<Levels>().SendSettlement(std::move(result));
  if (!answer) co_return false;
  // Spawned and not awaited, so the result of the settlement does not wait for the handbook.
  if (DailyInfo.Store(*answer)) Spawn(Global<Levels>().RefreshHandbook());
  // The answer does not carry the tower's record, which its red dot reads.
  const auto level = Global<GameSession>().battleData->CurLevelTable;
  // The level may be null, so it is checked before its type is read.
  if (level && Utils::Game::TypeOf(*level) == LevelType::Tower)
    Spawn(Global<TowerClimb>().RpcNewTowerInfo(false));
  co_return true;
}

Task<bool> DailyLevels::RpcDayActivityDone(LevelType type, user::ArgLevelSettle result) {
  const auto answer = co_await Global<Levels>().SendSettlement(std::move(result));
  if (!answer) co_return false;
  if (type == LevelType::Trial) Global<TrialTower>().TrialInfo.Store(*answer);
  // For a trial the first test is already true, so Store is skipped and Changed is raised by hand.
  // Other types raise it here when Store returns false.
  if (type == LevelType::Trial || !DailyInfo.Store(*answer)) DailyInfo.Changed.Raise(*DailyInfo);
  // Asks the answer itself, because the condition above does not keep what Store returned and does
  // not call it for a trial.
  if (answer->has_dailyinfo()) Spawn(Global<Levels>().RefreshHandbook());
  co_return true;
}
