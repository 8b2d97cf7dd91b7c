/*
 * Moves the items along the points frame by frame. StartDraw sets the speed and waits for the
 * stopping item, while Advance turns each item's progress, counted in segments, into a position
 * and reports a wrap.
 */
#include "ui/framework/scroll_draw.h"

REGISTER(ScrollDraw);

Task<Ref<Object>> ScrollDraw::StartDraw(int32_t index) {
  const Ref<Object> chosen = Items.at(size_t(index));
  const auto count = int32_t(Items.size());
  // The remainder of a negative number is negative in C++, hence the added count: with 8 items,
  // index 1 and offset 3, -2 becomes 6.
  const auto stopper = size_t(((index - RealIndexOffset) % count + count) % count);
  while (progress.size() < Items.size()) progress.push_back(float(progress.size()));

  float speed = 0, seconds = 0;
  for (bool stopped = false; !stopped;) {
    co_await NextStep();
    seconds += Now().real_step;
    // Once armed, the speed stays as it is until the stopper wraps.
    const bool armed = seconds > AccelerateTime + DecelerateTime;
    if (seconds <= AccelerateTime)
      speed = std::min(MaxSpeed, speed + SpeedChangeRate);
    else if (!armed)
      speed = std::max(MinSpeed, speed - SpeedChangeRate);
    for (size_t i = 0; i < Items.size(); ++i)
      if (Advance(i, speed * Now().real_step) && armed && i == stopper) stopped = true;
  }
  co_return chosen;
}

bool ScrollDraw::Advance(size_t item, float segments) {
  progress[item] += segments;
  const auto segment = size_t(progress[item]);
  const float fraction = progress[item] - float(segment);
  // With 5 points, a progress of 4.2 wraps: 0.2 is kept for the next frame, and the item is placed
  // on point 0. Below that limit, segment + 1 is a valid point.
  const bool wraps = segment + 1 >= AniPosition.size();
  if (wraps) progress[item] = fraction;
  Items[item]->SetLocalPosition(wraps ? AniPosition.at(0)
                                      : Lerp(AniPosition[segment], AniPosition[segment + 1], fraction));
  return wraps;
}
