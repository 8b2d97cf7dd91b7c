#pragma once
// Counts rewarded videos and keeps the player from watching too many in a short time. Screens do not call
// this: `co_await ChannelLogic::PlayVedio("AdType_…")` applies it, and returns whether the reward is earned.
// Limits of single buttons are in ad_chances.h.
#include "data/core/global.h"

class AdLimits : public Feature {
 public:
  void AddViewADCount();    // one video has been watched
  bool CanWatchAD() const;  // not too many in the last minutes
  // Whether the player's videos pay well, which loosens the limits. Call it before CanWatchAD.
  bool CheckADUserValue(bool highValueCountry);

 private:
  void WatchADComplete();
  bool highValueADUser = false;
};
