/*
 * Keeps a number within a range and shows it as a filled bar, a handle or both. Presses and drags
 * turn the finger's place into a value and go through SetValue, as code does, so both raise
 * onChange when the limited value differs.
 */
#include "engine/ui/slider.h"

#include <algorithm>

#include "engine/core/text.h"

namespace engine {
REGISTER(Slider);

float Slider::Limited(float v) const {
  if (!(most > least) || !(v > least)) return least;  // also for what is no number
  v = std::min(v, most);
  // Rounding can leave the range again, so the bounds are whole, too: between 0.5 and 3.7, 3.6
  // rounds to 4 and ends as 3.
  return whole ? std::clamp(std::round(v), std::ceil(least), std::max(std::ceil(least), std::floor(most)))
               : v;
}
float Slider::Share() const {
  return most > least ? std::clamp((Value() - least) / (most - least), 0.0f, 1.0f) : 0;
}
void Slider::SetSilently(float to) {
  value = Limited(to);
  Show();
}
void Slider::SetValue(float to) {
  float before = Value();
  SetSilently(to);
  if (value != before) onChange.Raise(object(), ToText(value));
}
void Slider::SetRange(float from, float to) {
  float before = Value();
  least = std::isfinite(from) ? from : 0;
  most = std::isfinite(to) ? to : least;
  SetSilently(before);
  if (value != before) onChange.Raise(object(), ToText(value));
}

void Slider::Show() {
  if (bar) bar->fill = Share();
  if (!handle) return;
  Anchoring anchoring = handle->anchoring();
  (vertical ? anchoring.anchor.y : anchoring.anchor.x) = Share() * 2 - 1;
  (vertical ? anchoring.at.y : anchoring.at.x) = 0;
  handle->SetAnchoring(anchoring);
}
void Slider::OnPress(const Pointer& p) {
  if (!enabled || !handle) return;
  Vec2 at = object().World().Inverse() * p.at - object().LocalRect().mid;
  // The handle's middle travels this far. With a width of 300 and a handle of 60, a finger 60
  // right of the middle gives 60 / 240 + 0.5 = 0.75.
  Vec2 room = object().Size() - handle->Size();
  float share = vertical ? at.y / room.y : at.x / room.x;
  SetValue(least + std::clamp(share + 0.5f, 0.0f, 1.0f) * (most - least));
}

}  // namespace engine
