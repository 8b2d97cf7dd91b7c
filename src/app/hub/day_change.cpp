#include "app/hub/day_change.h"

#include "app/hub/login_batch.h"
#include "app/hub/login_loads.h"
#include "data/activities/resident_awards.h"
#include "data/core/ask.h"
#include "data/core/server_time.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "data/player/server_storage.h"
#include "data/tasks/tasks.h"
#include "framework/storage/data_changes.h"
#include "util/contains.h"
#include "util/time_help.h"

namespace {

constexpr float StorageUpdateTime = 300, SynchronizationTime = 120;  // seconds

// The login loads whose records the server starts anew at midnight, without a push.
constexpr std::string_view kDailyLoads[] = {
    "rpc_Lucky_draw_info", "rpc_day_challenge_info",   "rpc_activity_signin_info",
    "rpc_level_Info",      "rpc_tower_climb_get_info", "rpc_trial_info",
    "rpc_get_evolve"};

void ReloadDailyRecords() {
  Spawn(Global<Tasks>().PrcGetTaskInfo());
  Spawn(Global<ResidentAwards>().RpcActivitySignIn(true, 0));
  for (const LoginLoad& load : LoginLoads())
    if (Contains(kDailyLoads, load.id)) Spawn(AskAndRead({{load.id, load.payload}, load.store}));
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
