#include "battle/scene/time_stop.h"

void TimeStop::Begin(float seconds, IntList spared_roles) {
  Battle& battle = TheBattle();
  battle.NotTimeStopHeros = std::move(spared_roles);
  if (!std::exchange(battle.IsBattleTimeStop, true)) Spawn(EndAfter(seconds));
}

Task<> TimeStop::EndAfter(float seconds) {
  const int32_t stop = ++stops_;
  co_await Delay(std::max(seconds, 0.0f));
  if (stop != stops_) co_return;  // a new tower floor has ended it, and another has begun
  TheBattle().IsBattleTimeStop = false;
  TheBattle().NotTimeStopHeros.clear();
}
