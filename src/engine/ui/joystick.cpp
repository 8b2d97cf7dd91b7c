#include "engine/ui/joystick.h"

namespace engine {
REGISTER(Joystick);

Vec2 Joystick::Way() const {
  // The nearest of the eight main directions decides what counts as none.
  auto snap = [](float v, float other) {
    return std::abs(v) * 2.414f < std::abs(other) || v == 0 ? 0.0f : std::copysign(1.0f, v);
  };
  return {snap_x ? snap(way_.x, way_.y) : way_.x, snap_y ? snap(way_.y, way_.x) : way_.y};
}
void Joystick::OnPress(const Pointer& p) {
  finger_ = p.id;
  OnDrag(p);
}
void Joystick::OnDrag(const Pointer& p) {
  if (p.id != finger_ || !base) return;
  Vec2 radius = base->Size() / 2, reach = radius * range;
  if (!(reach.x > 0 && reach.y > 0)) return;
  Vec2 at = base->World().Inverse() * p.at - base->LocalRect().mid;
  way_ = {y_only ? 0 : at.x / reach.x, x_only ? 0 : at.y / reach.y};
  Steer(way_.Length(), way_.Normalized(), radius);
  if (knob) knob->SetPosition(base->World() * (base->LocalRect().mid + way_ * reach));
}
void Joystick::Steer(float length, Vec2 unit, Vec2) {
  if (length <= dead)
    way_ = {};
  else if (length > 1)
    way_ = unit;
}
void Joystick::OnRelease(const Pointer& p) {
  if (p.id == finger_) finger_ = kNobody;
  way_ = {};
  if (knob && base) knob->SetPosition(base->World() * base->LocalRect().mid);
}
void Joystick::OnDisable() {
  if (finger_ == kNobody) return;
  Pointer p;
  p.id = finger_;
  OnRelease(p);
}

}  // namespace engine
