// Object: position, rotation, scale and rectangle. The world transform is cached until something moves.
#include "engine/core/object.h"
#include "engine/core/scene.h"

namespace engine {

void Object::Moved() {
  // Relies on a stale object having only stale ones below it, which World() keeps up by refreshing
  // the parents first. It also means a watched object is listed once until it is read again.
  if (stale_) return;  // so is all below
  stale_ = true;
  if (watched_) App::State<Scene>().moved.push_back(this);
  for (auto& c : children_) c->Moved();
}
Vec2 Object::Size() const {
  Vec2 size = anchoring_.size;
  // Stretched, a size of -20 in a parent 100 wide gives 80.
  if (parent_ && (anchoring_.stretch_x || anchoring_.stretch_y)) {
    Vec2 room = parent_->Size();
    if (anchoring_.stretch_x) size.x += room.x;
    if (anchoring_.stretch_y) size.y += room.y;
  }
  return size;
}
static const Vec2 kHalf{0.5f, 0.5f};
Vec2 Object::LocalBase() const {
  Vec2 size = Size();
  Vec2 base = (anchoring_.pivot - kHalf) * size;
  if (!parent_) return base;
  Vec2 room = parent_->Size();
  // Leads from the parent's pivot to its centre, on to the anchored place, and from there to this
  // object's pivot. With centred pivots, a width of 50 in a room of 200 and anchor 1, x is 75, so
  // the right edge lies at 100, the parent's edge.
  return base + (kHalf - parent_->anchoring_.pivot) * room + anchoring_.anchor * (room - size) / 2;
}
Vec2 Object::LocalPosition() const { return anchoring_.at + LocalBase(); }
void Object::SetLocalPosition(Vec2 p) {
  Vec2 at = p - LocalBase();  // not relative to the old position, which may be huge
  if (at == anchoring_.at) return;
  anchoring_.at = at;
  Moved();
}
void Object::SetPosition(Vec2 p) { SetLocalPosition(parent_ ? parent_->World().Inverse() * p : p); }
void Object::SetLocalAngle(float degrees) {
  if (angle_ == degrees) return;
  angle_ = degrees;
  Moved();
}
void Object::SetAngle(float degrees) { SetLocalAngle(parent_ ? degrees - parent_->Angle() : degrees); }
void Object::PointRight(Vec2 direction) {
  if (direction.LengthSquared() > 1e-12f) SetAngle(AngleOf(direction));
}
void Object::PointUp(Vec2 direction) {
  // The y axis is 90 degrees ahead of the x axis, so pointing up to (0, 1) gives angle 0.
  if (direction.LengthSquared() > 1e-12f) SetAngle(AngleOf(direction) - 90);
}
void Object::SetLocalScale(Vec2 s) {
  if (scale_ == s) return;
  scale_ = s;
  Moved();
}
Vec2 Object::Scale() const { return {World().right.Length(), World().up.Length()}; }
void Object::SetTurned(float degrees) {
  if (turned_ == degrees) return;
  turned_ = degrees;
  Moved();
}
Transform2D Object::LocalTransform() const {
  Transform2D p;
  Vec2 scale = scale_;
  // Turning only narrows the x axis: 60 degrees halve it, 90 leave no width and 180 mirror it.
  if (turned_ != 0) scale.x *= std::cos(turned_ * kRadians);
  // Without rotation the axes stay exact, free of the rounding in sine and cosine.
  p.right = angle_ == 0 ? Vec2{scale.x, 0} : Direction(angle_) * scale.x;
  p.up = angle_ == 0 ? Vec2{0, scale.y} : Direction(angle_ + 90) * scale.y;
  p.origin = LocalPosition();
  return p;
}
const Transform2D& Object::World() const {
  if (stale_) {
    world_ = parent_ ? parent_->World() * LocalTransform() : LocalTransform();
    stale_ = false;
  }
  return world_;
}

void Object::SetAnchoring(const Anchoring& anchoring) {
  if (anchoring_ == anchoring) return;
  anchoring_ = anchoring;
  Moved();
}
void Object::SetSize(Vec2 size) {
  // The base depends on the size, so the offset is worked out anew to keep the pivot in place.
  // Growing from 50 to 100 at anchor 1 in a room of 200 moves the base from 75 to 50, and the
  // offset gains 25.
  Vec2 place = LocalPosition();
  Anchoring anchoring = anchoring_;
  anchoring.stretch_x = anchoring.stretch_y = false;
  anchoring.size = size;
  SetAnchoring(anchoring);
  SetLocalPosition(place);
}
void Object::Fill() {
  Anchoring anchoring;
  // Only the pivot survives; offset, anchor and size difference return to zero, which makes the
  // size equal to the parent's.
  anchoring.pivot = anchoring_.pivot;
  anchoring.stretch_x = anchoring.stretch_y = true;
  SetAnchoring(anchoring);
}
Rect Object::LocalRect() const {
  Vec2 size = Size();
  return {(kHalf - anchoring_.pivot) * size, size};
}
Rect Object::WorldRect() const {
  Rect r = LocalRect();
  const Transform2D& w = World();
  // Adds up how far both axes reach: an unscaled square of 10 turned by 45 degrees gets a box
  // about 14.1 wide.
  return {w * r.mid,
          {std::abs(w.right.x) * r.size.x + std::abs(w.up.x) * r.size.y,
           std::abs(w.right.y) * r.size.x + std::abs(w.up.y) * r.size.y}};
}

}  // namespace engine
