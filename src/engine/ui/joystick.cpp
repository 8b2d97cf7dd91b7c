/*
 * Turns the place of one finger on the base into a direction, where 1 is the full reach of the
 * knob. A press picks the finger, drags by others are ignored, and Steer() applies the dead zone
 * and the length limit before the knob is placed.
 */
#include "engine/ui/joystick.h"

namespace engine {
REGISTER(Joystick);

Vec2 Joystick::Direction() const {
  // The nearest of the eight main directions decides what counts as none.
  auto snap = [](float v, float other) {
    // For v = 0.3 and other = 0.9, 0.72 is less than 0.9 and gives 0; v = 0.5 gives 1.
    return std::abs(v) * 2.414f < std::abs(other) || v == 0 ? 0.0f : std::copysign(1.0f, v);
  };
  return {snap_x ? snap(direction_.x, direction_.y) : direction_.x,
          snap_y ? snap(direction_.y, direction_.x) : direction_.y};
}
void Joystick::OnPress(const Pointer& p) {
  finger_ = p.id;
  OnDrag(p);
}
void Joystick::OnDrag(const Pointer& p) {
  if (p.id != finger_ || !base) return;
  Vec2 radius = base->Size() / 2, reach = radius * range;
  // Keeps the divisions below from a zero reach.
  if (!(reach.x > 0 && reach.y > 0)) return;
  Vec2 at = base->World().Inverse() * p.at - base->LocalRect().mid;
  direction_ = {y_only ? 0 : at.x / reach.x, x_only ? 0 : at.y / reach.y};
  Steer(direction_.Length(), direction_.Normalized(), radius);
  if (knob) knob->SetPosition(base->World() * (base->LocalRect().mid + direction_ * reach));
}
void Joystick::Steer(float length, Vec2 unit, Vec2) {
  if (length <= dead)
    direction_ = {};
  else if (length > 1)
    direction_ = unit;
}
void Joystick::OnRelease(const Pointer& p) {
  if (p.id == finger_) finger_ = kNobody;
  direction_ = {};
  if (knob && base) knob->SetPosition(base->World() * base->LocalRect().mid);
}
void Joystick::OnDisable() {
  if (finger_ == kNobody) return;
  Pointer p;
  p.id = finger_;
  // Goes through the virtual method, so that classes with their own release run it here too.
  OnRelease(p);
}

}  // namespace engine
