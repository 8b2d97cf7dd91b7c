#pragma once
// Something has just changed under the player's finger. A tap that follows at once was not meant for what
// stands there now:
//
//   if (claimed_) return;  // before leading him elsewhere
//   claimed_.Mark();       // where "Claim" has disappeared
#include "engine/core/app.h"

class JustNow {
 public:
  void Mark() { at_ = Now().real; }
  explicit operator bool() const { return Now().real < at_ + kSeconds; }

 private:
  static constexpr double kSeconds = 0.8;
  double at_ = -kSeconds;
};
