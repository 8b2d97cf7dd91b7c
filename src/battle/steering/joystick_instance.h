#pragma once
// The direction in which the player steers the hero: the on-screen stick, or the arrow keys while it is idle.
#include "engine/ui/joystick.h"
#include "framework/base.h"
#include "framework/singletons.h"

class JoystickInstance : public ISingletonMono<JoystickInstance> {
 public:
  static Vec2 Direction();  // of the stick in the scene; zero when there is none

  Vec2 StickDirection() const;  // at most 1 long
  void SetKeyBoardDir(float x, float y) { keyboardDir_ = {x, y}; }

  Ref<engine::Joystick> joystick;

 private:
  Vec2 keyboardDir_;  // while neither is used
  DESCRIBE(joystick)
};
