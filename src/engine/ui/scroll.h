#pragma once
// Scroll areas, scroll bars and the scrolling physics that they share with lists.
#include "engine/ui/pointer.h"

namespace engine {

// Tuning of the scrolling physics; may change while it moves.
struct ScrollFeel {
  bool inertia = true;          // glides on when let go
  float deceleration = 0.865f;  // the share of its speed that it loses in a second; 1 stops it at once
  bool elastic = true;          // can be pulled beyond its ends and springs back
};

// Movement along one axis: follows the finger, glides on, springs back, or animates to an offset.
class Glide {
 public:
  double at = 0, most = 0;  // the scroll offset and its maximum
  bool endless = false;     // has no ends
  float speed = 0;          // units a second

  void Grab();
  void Drag(float distance, float view, const ScrollFeel& feel);
  void Release() { held_ = false; }
  void GoTo(double to, float seconds);
  void Turn(float notches);   // of the mouse wheel, forwards
  void Stop() { speed = 0; }  // does not cancel GoTo
  bool Held() const { return held_; }
  bool Going() const { return seconds_ > 0; }
  void Shift(double by);                             // the content has grown before the visible part
  bool Step(float seconds, const ScrollFeel& feel);  // true while it moves

 private:
  double Limited(double v) const;
  bool held_ = false;
  double pulled_ = 0;  // where the finger is, also beyond the ends
  float dragged_ = 0;  // since the last step
  double from_ = 0, to_ = 0;
  float seconds_ = 0, passed_ = 0;
};

// Shows a scroll position; also a plain bar whose size says how full something is.
class ScrollBar : public Component {
 public:
  float size = 1, value = 0;  // 0 to 1; the value is 0 at the left and at the bottom
  bool vertical = true;
  Ref<Object> handle;
  void Set(float value, float size);
  void OnEnable() override { Set(value, size); }
  DESCRIBE(size, value, vertical, handle)
};

class ScrollArea : public Component, public PointerTarget, public ScrollFeel {
 public:
  Ref<Object> content;  // null: the first child
  bool horizontal = false, vertical = true;
  Ref<ScrollBar> bar;

  // The normalised scroll position: 0 at the left and the bottom, 1 at the right and the top. Setting it lays
  // the content out first.
  Vec2 Place();
  void SetPlace(Vec2 place);
  bool Dragging() const { return x_.Held() || y_.Held(); }
  Vec2 Speed() const { return {-x_.speed, y_.speed}; }
  void Stop() {
    x_.Stop();
    y_.Stop();
  }

  int Wants() const override { return kDrag; }
  void OnHold(const Pointer&) override { Stop(); }
  bool Follows(Vec2 direction) const override;
  void OnDragStart(const Pointer& p) override;
  void OnDrag(const Pointer& p) override;
  void OnDragEnd(const Pointer& p) override;
  void OnWheel(Vec2 notches) override;
  void OnCreate() override;
  void OnDisable() override;
  void LateUpdate() override;
  DESCRIBE(content, horizontal, vertical, bar, inertia, deceleration, elastic)

 private:
  bool Read();  // where the content is: others may have moved it
  void Write();
  Glide x_, y_;
  Vec2 size_;
};

}  // namespace engine
