#pragma once
// Unused: no template of the game has it, and no code calls it.
// Turns a single finger on its rectangle into touch, long-touch, drag and click events. Positions are canvas
// units. It reads the input directly, so it also hears touches that a button above it takes.
#include "engine/host/input.h"
#include "framework/objects/component_base.h"

ENUM(DragDirection, Vertical, Horizon, Both);

class UITouchDelegate : public ComponentBase {
 public:
  Event<Vec2> TouchBegin, TouchMove, TouchEnd;
  Event<Vec2> LongTouchBegin, LongTouchEnd;  // a long touch begins only in a frame in which the finger moves
  Event<Vec2> DragBegin, Drag, DragEnd;
  Event<Vec2> Click;

  bool EnableTouch = false, enableLongTouch = false;
  float longTouchDispatchTime = 1;  // seconds
  Ref<Object> rectBase;             // the area; null: its own object
  DragDirection dragDirection = DragDirection::Vertical;
  DESCRIBE(EnableTouch, enableLongTouch, longTouchDispatchTime, rectBase, dragDirection)

 private:
  struct Gesture {
    Vec2 origin;
    float seconds = 0;
    bool can_long_touch = true, can_drag = true;
    bool long_touch = false, dragging = false;
  };
  void Update() override;
  void Moved(Gesture& gesture, Vec2 at);
  void Ended(Gesture gesture, Vec2 at);
  std::optional<Gesture> gesture_;
};
