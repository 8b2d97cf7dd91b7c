#include "engine/host/frame_pacer.h"

#include <algorithm>

namespace engine {

static constexpr double kLongestCatchUp = 0.1;  // seconds
// A frame may be played this much of its length early. Otherwise the jitter of a display with the game's own
// rate would give no step in one refresh and two in the next.
static constexpr double kEarly = 0.25;

FramePacer::Due FramePacer::Advance(double passed, double frame_seconds) {
  const double played = std::min(passed, kLongestCatchUp);
  owed_ += played;
  const int frames = int(owed_ / frame_seconds + kEarly);
  owed_ -= frames * frame_seconds;
  return {frames, passed - played};
}

}  // namespace engine
