/*
 * Scrolls content inside a clipping area by dragging, by wheel or from code. A Glide keeps the
 * offset of one axis, counted from the left or from the top, and Step moves it on once a frame.
 * ScrollArea turns offsets into the content's position and back: Read takes in what others have
 * moved, then the Glides change, then Write places the content. That order matters, since a Write
 * without a Read would undo foreign moves.
 */
#include "engine/ui/scroll.h"

#include <algorithm>

#include "engine/ui/layout.h"

namespace engine {
REGISTER(ScrollBar);
REGISTER(ScrollArea);

// ---- along one axis

double Glide::Limited(double v) const { return endless ? v : std::clamp(v, 0.0, std::max(0.0, most)); }
void Glide::Grab() {
  held_ = true;
  seconds_ = speed = dragged_ = 0;
  pulled_ = at;
}
void Glide::Drag(float distance, float view, const ScrollFeel& feel) {
  if (!held_) return;
  double before = at;
  // The finger's place is kept without limits, so that after pulling too far it has to come back
  // the same way before the content leaves the end.
  pulled_ += distance;
  at = Limited(pulled_);
  if (feel.elastic && view > 0) {  // beyond the ends it follows less and less
    double over = pulled_ - at;
    // The overshoot nears `view` but never reaches it. With a view of 400, pulling 100 too far
    // moves the content by about 48.
    at += std::copysign((1 - 1 / (std::abs(over) * 0.55 / view + 1)) * view, over);
  }
  dragged_ += float(at - before);
}
void Glide::GoTo(double to, float seconds) {
  speed = 0;
  from_ = at;
  to_ = to;
  passed_ = 0;
  seconds_ = std::max(seconds, 0.0f);
  if (seconds_ == 0) at = to;
}
// While an animation runs, a notch adds to its target and not to the current offset: two quick
// notches from 0 lead to 240.
void Glide::Turn(float notches) { GoTo(Limited((Going() ? to_ : at) + double(notches) * 120), 0.15f); }
// Moves the offset together with the finger's place and both ends of the animation, so that a drag
// or a GoTo under way continues without a jump.
void Glide::Shift(double by) {
  at += by;
  pulled_ += by;
  from_ += by;
  to_ += by;
}

// The first state that applies wins: held, animated by GoTo, beyond an end, gliding on.
bool Glide::Step(float seconds, const ScrollFeel& feel) {
  if (seconds <= 0) return false;
  double before = at;
  if (held_) {
    // Smoothed, so that one uneven frame does not decide the speed at release. At 60 frames a
    // second it goes a third of the way to the newest value.
    speed = Lerp(speed, dragged_ / seconds, std::min(1.0f, seconds * 20));
    bool moved = dragged_ != 0;
    dragged_ = 0;
    return moved;
  }
  if (seconds_ > 0) {
    passed_ += seconds;
    double left = std::max(0.0f, 1 - passed_ / seconds_);
    // Fast at first, then slower: after half the time an eighth of the distance is left.
    at = to_ + (from_ - to_) * left * left * left;
    if (left == 0) seconds_ = 0;
    return true;
  }
  double end = Limited(at), over = at - end;
  if (over != 0) {
    if (!feel.elastic) {
      at = end;
      speed = 0;
    } else {
      float left = Approach(float(over), 0, speed, 0.1f, seconds);
      if (std::abs(left) < 0.5f) left = speed = 0;
      at = end + left;
    }
    return at != before;
  }
  if (!feel.inertia || feel.deceleration >= 1) speed = 0;
  if (speed == 0) return false;
  at += double(speed) * seconds;
  // A power of the time, so the loss does not depend on the frame rate. With 0.865, a speed of
  // 1000 is down to 135 after a second.
  speed *= std::pow(1 - std::clamp(feel.deceleration, 0.0f, 1.0f), seconds);
  if (std::abs(speed) < 5) speed = 0;
  if (!feel.elastic) at = Limited(at);
  return at != before;
}

// ---- the bar

void ScrollBar::Set(float v, float s) {
  // Written so that NaN fails the test and becomes 0.
  value = v >= 0 ? std::min(v, 1.0f) : 0;
  size = s >= 0 ? std::min(s, 1.0f) : 0;
  if (!handle) return;
  Anchoring anchoring = handle->anchoring();
  Vec2 room = object().Size();
  (vertical ? anchoring.stretch_y : anchoring.stretch_x) = false;
  (vertical ? anchoring.size.y : anchoring.size.x) = (vertical ? room.y : room.x) * size;
  (vertical ? anchoring.anchor.y : anchoring.anchor.x) = value * 2 - 1;
  (vertical ? anchoring.at.y : anchoring.at.x) = 0;
  handle->SetAnchoring(anchoring);
}

// ---- the area

namespace {
// A row that fits into its area stands in the middle.
float Indent(float area, float row) { return std::max(0.0f, area - row) / 2; }
}  // namespace

void ScrollArea::OnCreate() {
  object().clips = true;
  if (!content && !object().children().empty()) content = *object().children().front();
}
void ScrollArea::OnDisable() {
  // A disabled area must not stay held, or Step would go on waiting for the finger and neither
  // spring back nor glide.
  x_.Release();
  y_.Release();
  Stop();
}

bool ScrollArea::Read() {
  if (!content) return false;
  Rect view = object().LocalRect(), inner = content->LocalRect();
  Vec2 scale = content->LocalScale();
  scale = {std::abs(scale.x), std::abs(scale.y)};
  inner = {content->LocalPosition() + inner.mid * scale, inner.size * scale};
  // After a change of size the old offset stays and Write moves the content to fit it. Otherwise
  // the offset follows the content's real position.
  bool resized = std::exchange(size_, inner.size) != inner.size;
  x_.most = std::max(0.0f, inner.size.x - view.size.x);
  y_.most = std::max(0.0f, inner.size.y - view.size.y);
  if (resized) return true;  // what grows keeps its upper left corner
  // With the view's left edge at 0 and wider content whose left edge is at -120, the offset
  // becomes 120.
  x_.Shift(view.Min().x + Indent(view.size.x, inner.size.x) - inner.Min().x - x_.at);
  y_.Shift(inner.Max().y - view.Max().y - y_.at);
  return true;
}
void ScrollArea::Write() {
  Rect view = object().LocalRect(), inner = content->LocalRect();
  Vec2 scale = content->LocalScale(), at = content->LocalPosition();
  scale = {std::abs(scale.x), std::abs(scale.y)};
  const float left = view.Min().x + Indent(view.size.x, inner.size.x * scale.x);
  if (horizontal) at.x = left - float(x_.at) - inner.Min().x * scale.x;
  if (vertical) at.y = view.Max().y + float(y_.at) - inner.Max().y * scale.y;
  content->SetLocalPosition(at);
}

Vec2 ScrollArea::Place() {
  if (!Read()) return {0, 1};
  auto share = [](const Glide& g) { return g.most > 0 ? std::clamp(float(g.at / g.most), 0.0f, 1.0f) : 0; };
  return {share(x_), 1 - share(y_)};
}
void ScrollArea::SetPlace(Vec2 place) {
  if (!content) return;
  // The maximum offsets come from the content's size, so the layout has to be up to date before
  // Read.
  LayOutNow(*content);
  Read();
  x_.GoTo(x_.most * std::clamp(place.x, 0.0f, 1.0f), 0);
  y_.GoTo(y_.most * (1 - std::clamp(place.y, 0.0f, 1.0f)), 0);
  Write();
}

bool ScrollArea::Follows(Vec2 direction) const {
  return std::abs(direction.x) > std::abs(direction.y) ? horizontal : vertical;
}
void ScrollArea::OnDragStart(const Pointer&) {
  if (!Read()) return;
  if (horizontal) x_.Grab();
  if (vertical) y_.Grab();
}
void ScrollArea::OnDrag(const Pointer& p) {
  if (!content) return;
  Vec2 view = object().Size(), moved = object().World().Inverse().Turn(p.step);
  // Content follows the finger, so moving left or up raises the offset. An axis that was not
  // grabbed ignores this.
  x_.Drag(-moved.x, view.x, *this);
  y_.Drag(moved.y, view.y, *this);
  Write();
}
void ScrollArea::OnDragEnd(const Pointer&) {
  x_.Release();
  y_.Release();
}

void ScrollArea::OnWheel(Vec2 notches) {
  if (vertical && notches.y != 0) return y_.Turn(-notches.y);
  if (horizontal) x_.Turn(notches.x != 0 ? notches.x : -notches.y);
}
void ScrollArea::LateUpdate() {
  if (!Read()) return;
  float seconds = Now().real_step;
  if (horizontal) x_.Step(seconds, *this);
  if (vertical) y_.Step(seconds, *this);
  Write();
  if (bar) {
    Vec2 place = Place(), view = object().Size();
    if (bar->vertical)
      bar->Set(place.y, size_.y > 0 ? view.y / size_.y : 1);
    else
      bar->Set(place.x, size_.x > 0 ? view.x / size_.x : 1);
  }
}

}  // namespace engine
