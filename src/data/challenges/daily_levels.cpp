#include "data/challenges/daily_levels.h"

#include "data/challenges/trial_tower.h"
#include "data/core/ask.h"
#include "data/levels/levels.h"
#include "data/player/game_session.h"
#include "protocol/int_map.h"
#include "user.pb.h"

namespace user = proto::user;

Task<bool> DailyLevels::RpcDayChallengeInfo() {
  auto asking = Ask<user::DailyInfo>({"rpc_day_challenge_info"});
  const auto info = co_await asking;
  co_return info&& DailyInfo.Store(*info);
}

Task<bool> DailyLevels::RpcLevelSweep(int32_t level, int32_t difficulty) {
  user::RpcLevelSweep request;
  request.set_id(level);
  request.set_difficulty(difficulty);
  auto asking = Ask<user::RetLevelSettle>({"rpc_level_sweep", request, true});
  const auto answer = co_await asking;
  if (answer) DailyInfo.Store(*answer);
  co_return answer.has_value();
}

Task<bool> DailyLevels::RpcDayChallengeDone(user::ArgLevelSettle result) {
  auto sending = Global<Levels>().SendSettlement(std::move(result));
  const auto answer = co_await sending;
  if (!answer) co_return false;
  if (DailyInfo.Store(*answer)) {
    auto refreshing = Global<Levels>().RefreshHandbook();
    co_await refreshing;
  }
  if (!answer->level_reward().empty())
    Global<GameSession>().battleData->LevelRewards = ToIntMap(answer->level_reward());
  co_return true;
}

Task<bool> DailyLevels::RpcDayActivityDone(LevelType type, user::ArgLevelSettle result) {
  auto sending = Global<Levels>().SendSettlement(std::move(result));
  const auto answer = co_await sending;
  if (!answer) co_return false;
  if (type == LevelType::Trial)
    Global<TrialTower>().TrialInfo.Store(*answer);
  else
    DailyInfo.Store(*answer);
  if (answer->has_dailyinfo()) {
    auto refreshing = Global<Levels>().RefreshHandbook();
    co_await refreshing;
  }
  co_return true;
}
