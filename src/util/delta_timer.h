#pragma once
// Unused: nothing in the game calls it.
// A timer that fires on its first tick and then once per interval. Battles use Ticker (battle/core/ticker.h).
namespace Utils {

class DeltaTimer {
 public:
  explicit DeltaTimer(float interval) : interval_(interval), elapsed_(interval) {}
  bool Tick(float delta) {
    elapsed_ += delta;
    if (elapsed_ <= interval_) return false;
    elapsed_ -= interval_;
    return true;
  }
  void Reset() { elapsed_ = 0; }

 private:
  float interval_, elapsed_;
};

}  // namespace Utils
