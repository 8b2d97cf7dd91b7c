#pragma once
// Stops the battle's time: enemies stand still, and so do the weapons of all heroes who are not spared. What
// is on its way or burns goes on, and so do the heroes' cooldowns. It ends by game time, whatever becomes of
// the hero who caused it.
#include "battle/battle.h"

class TimeStop : public BattleFeature {
 public:
  // During a running stop only the list of spared roles changes.
  void Begin(float seconds, IntList spared_roles);

 private:
  Task<> EndAfter(float seconds);

  int32_t stops_ = 0;  // begun so far
};
