#pragma once
// Lets something through once in a while: hurt effects, contact damage.
//   if (hurtTime.Invalid()) return;
#include "engine/core/app.h"

class IntervalTime {
 public:
  float Interval;  // seconds of game time
  explicit IntervalTime(float interval) : Interval(interval) {}
  // True: too soon after the last time. Else that was now.
  bool Invalid() {
    const double now = engine::App::Current().clock().game;
    if (curTime_ > 0 && now - curTime_ <= double(Interval)) return true;
    curTime_ = now;
    return false;
  }

 private:
  double curTime_ = 0;
};
