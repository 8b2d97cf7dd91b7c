/*
 * Begin notes the current day, and GlobalDataUpdate compares against it on every call. A new day
 * clears the daily records, announces the new date and has the player's data read again. Two
 * timers beside it check the age of the records and the server's clock.
 */
#include "app/hub/day_change.h"

#include "app/hub/login_batch.h"
#include "data/core/server_time.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "data/player/server_storage.h"
#include "framework/storage/data_changes.h"
#include "util/time_help.h"

void DayChange::Begin() {
  // Without this the first update would compare with 0 and take the login's own day for a new one.
  today_ = Utils::TimeHelp::GetBeforeDawnTime();
  Global<GameSession>().timeData->NowDay = Utils::TimeHelp::Today();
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
    Global<LoginBatch>().Renew();
  }
  if (curStorageTime += elapsed; curStorageTime >= kStoragePeriod) {
    // Subtracting keeps the surplus, so late calls do not add up to a drift.
    curStorageTime -= kStoragePeriod;
    if (Global<ServerStorage>().DayIsOld()) Global<ServerStorage>().ClearDay();
  }
  if (curSynchronizationTime += elapsed; curSynchronizationTime >= kSynchronizationPeriod) {
    curSynchronizationTime -= kSynchronizationPeriod;
    Spawn(RpcServerInfo(false));
  }
}
