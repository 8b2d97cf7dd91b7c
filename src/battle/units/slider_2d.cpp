/*
 * Scales a bar's fill to current over max, so 30 of 120 gives 0.25.
 */
#include "battle/units/slider_2d.h"

REGISTER(Slider2D);

void Slider2D::SetState(float current, float max) {
  // A maximum of zero empties the bar instead of dividing.
  size.x = max > 0 ? std::clamp(current / max, 0.0f, 1.0f) : 0;
  if (bar) bar->SetLocalScale(size);
}

void Slider2D::ShowCooldown(float time, float cooldown) {
  constexpr float kShortestShown = 0.2f;  // seconds
  object().SetActive(cooldown > kShortestShown);
  SetState(time, cooldown);
}
