#pragma once
// A rate limiter on game time, for hurt effects and contact damage:
//   if (hurtTime.Invalid()) return;
#include "engine/core/app.h"

class IntervalTime {
 public:
  float Interval;  // seconds of game time
  explicit IntervalTime(float interval) : Interval(interval) {}
  // Returns true if the interval has not passed yet. Otherwise restarts it and returns false.
  bool Invalid() {
    const double now = engine::App::Current().clock().game;
    if (curTime_ > 0 && now - curTime_ <= double(Interval)) return true;
    curTime_ = now;
    return false;
  }

 private:
  double curTime_ = 0;
};
