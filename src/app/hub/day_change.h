#pragma once
// What begins anew with each day, UTC, also while the game runs on past midnight, and the clock's regular
// check against the server. Begins with the first main scene.
#include "data/core/global.h"

class DayChange : public Feature {
 public:
  void Begin();                          // a login: the records that it reads are those of today
  void GlobalDataUpdate(float elapsed);  // every second
  void ProcessAnotherDayData();

 private:
  int64_t today_ = 0;  // its first second: the same day of another month is another one
  static constexpr float kStoragePeriod = 300, kSynchronizationPeriod = 120;  // seconds
  float curStorageTime = kStoragePeriod, curSynchronizationTime = 0;  // the records are checked at once
};
