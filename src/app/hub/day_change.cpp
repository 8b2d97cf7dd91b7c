#include "app/hub/day_change.h"

#include "app/hub/login_batch.h"
#include "data/activities/readers.h"
#include "data/activities/resident_awards.h"
#include "data/challenges/readers.h"
#include "data/core/ask.h"
#include "data/core/server_time.h"
#include "data/levels/readers.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "data/player/server_storage.h"
#include "data/talents/readers.h"
#include "data/tasks/tasks.h"
#include "framework/storage/data_changes.h"
#include "util/time_help.h"

namespace {

constexpr float StorageUpdateTime = 300, SynchronizationTime = 120;  // seconds

// The server starts these records anew at midnight and does not push them.
void ReloadDailyRecords() {
  Spawn(Global<Tasks>().PrcGetTaskInfo());
  Spawn(AskAndRead({{"rpc_Lucky_draw_info"}, Readers::LuckyDrawInfo}));
  Spawn(AskAndRead({{"rpc_day_challenge_info"}, Readers::DailyInfo}));
  Spawn(AskAndRead({{"rpc_activity_signin_info"}, Readers::ActivitySignInData}));
  Spawn(Global<ResidentAwards>().RpcActivitySignIn(true, 0));
  Spawn(AskAndRead({{"rpc_level_Info"}, Readers::LevelInfo}));
  Spawn(AskAndRead({{"rpc_tower_climb_get_info"}, Readers::NewTowerInfo}));
  Spawn(AskAndRead({{"rpc_trial_info"}, Readers::TrialInfo}));
  Spawn(AskAndRead({{"rpc_get_evolve"}, Readers::EvolveInfo}));
}

}  // namespace

void DayChange::CheckAnotherDay(int64_t lastTime) {
  today_ = Utils::TimeHelp::GetBeforeDawnTime();
  Global<GameSession>().timeData->NowDay = Utils::TimeHelp::Today();
  if (lastTime != 0 && Utils::TimeHelp::AnotherDay(lastTime)) ProcessAnotherDayData();
}

void DayChange::ProcessAnotherDayData() {
  Global<ServerStorage>().ClearDay();
  Global<LocalSave>().Save();
  auto& time = Global<GameSession>().timeData;
  time->NowDay = Utils::TimeHelp::Today();
  DataContainerUpdateEventManager::AddEvent("TimeData", *time);
}

void DayChange::GlobalDataUpdate(float elapsed) {
  if (const int64_t today = Utils::TimeHelp::GetBeforeDawnTime(); today != today_) {
    today_ = today;
    ProcessAnotherDayData();
    ReloadDailyRecords();
  }
  if (curStorageTime += elapsed; curStorageTime >= StorageUpdateTime) {
    curStorageTime -= StorageUpdateTime;
    if (Global<ServerStorage>().DayIsOld()) Global<ServerStorage>().ClearDay();
  }
  if (curSynchronizationTime += elapsed; curSynchronizationTime >= SynchronizationTime) {
    curSynchronizationTime -= SynchronizationTime;
    Spawn(RpcServerInfo(false));
  }
}
