// When it reaches the hero, a reel spins over his passive weapons that can still rise, or over gold.
#include "battle/drops/turntables.h"
#include "battle/level_events/base_level_event.h"

class EventIntensifier : public BaseLevelEvent {
  void ProcessEvent() override { InBattle<Turntables>().SpinReel(); }
  DESCRIBE_MORE(BaseLevelEvent)
};
REGISTER(EventIntensifier);
