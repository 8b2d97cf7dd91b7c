#pragma once
// The stick on the screen that steers the hero.
#include "engine/ui/pointer.h"

namespace engine {

// Classes with a stick of their own override the four hooks, in the order in which they come: OnStart,
// OnPress, Steer, OnRelease.
class Joystick : public Component, public PointerTarget {
 public:
  Ref<Object> base, knob;  // the pad, and the handle that follows the finger
  float range = 1;         // how far the knob may go, in radii of the base
  float dead = 0;          // dead zone, 0 to 1
  bool x_only = false, y_only = false;
  bool snap_x = false, snap_y = false;  // only -1, 0 and 1

  Vec2 Direction() const;  // at most 1 long; zero after the release

  int Wants() const override { return kPress | kDragAtOnce; }
  void OnPress(const Pointer& p) override;  // the finger that pressed last steers
  void OnDrag(const Pointer& p) override;
  void OnRelease(const Pointer& p) override;
  void OnDisable() override;
  DESCRIBE(base, knob, range, dead, x_only, y_only, snap_x, snap_y)

 protected:
  static constexpr int kNobody = -9999;
  virtual void Steer(float length, Vec2 unit, Vec2 radius);
  int finger_ = kNobody;
  Vec2 direction_;
};

}  // namespace engine
