#include "ui/framework/touch_delegate.h"

REGISTER(UITouchDelegate);

namespace {
constexpr float kLongTouchRadius = 10, kClickRadius = 20, kDirectionSlack = 2;
}

void UITouchDelegate::Update() {
  const auto& touches = App::State<engine::Input>().touches;
  if (!EnableTouch || touches.size() != 1) return;
  const engine::Touch touch = touches[0];
  if (touch.phase == engine::Touch::kBegan) {
    if (!(rectBase ? *rectBase : object()).WorldRect().Has(touch.at)) return;
    gesture_ = Gesture{touch.at};
    return TouchBegin.Raise(touch.at);
  }
  if (!gesture_) return;
  gesture_->seconds += Now().step;
  if (touch.phase == engine::Touch::kMoved)
    Moved(*gesture_, touch.at);
  else if (touch.phase != engine::Touch::kHeld)
    Ended(*std::exchange(gesture_, std::nullopt), touch.at);
}

void UITouchDelegate::Moved(Gesture& gesture, Vec2 at) {
  const Vec2 moved = at - gesture.origin;
  if (moved.Length() > kLongTouchRadius) gesture.can_long_touch = false;
  const bool vertical = dragDirection == DragDirection::Vertical;
  const float along = std::abs(vertical ? moved.y : moved.x), across = std::abs(vertical ? moved.x : moved.y);
  if (dragDirection != DragDirection::Both && across > kDirectionSlack && along - across < kDirectionSlack)
    gesture.can_drag = false;

  const bool long_touch_begins = enableLongTouch && gesture.can_long_touch && !gesture.long_touch &&
                                 gesture.seconds >= longTouchDispatchTime;
  if (long_touch_begins) {
    gesture.long_touch = true;
    LongTouchBegin.Raise(gesture.origin);
  }
  if (gesture.can_drag && !gesture.dragging) {
    gesture.dragging = true;
    DragBegin.Raise(gesture.origin);
  } else if (!long_touch_begins) {
    TouchMove.Raise(at);
    if (gesture.dragging) Drag.Raise(at);
  }
}

void UITouchDelegate::Ended(Gesture gesture, Vec2 at) {
  TouchEnd.Raise(at);
  if (gesture.long_touch) LongTouchEnd.Raise(at);
  if (gesture.dragging) DragEnd.Raise(at);
  if ((at - gesture.origin).Length() < kClickRadius) Click.Raise(at);
}
