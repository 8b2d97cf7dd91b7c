/*
 * Takes the steering from the on-screen stick, then from the arrow keys, then from the direction
 * left by SetKeyBoardDir: the first one that is not idle wins.
 */
#include "battle/steering/joystick_instance.h"

#include "engine/host/input.h"

REGISTER(JoystickInstance);

Vec2 JoystickInstance::Direction() {
  const auto stick = Instance();
  return stick ? stick->StickDirection() : Vec2{};
}

Vec2 JoystickInstance::StickDirection() const {
  constexpr float kIdle = 1e-10f;  // squared length
  const Vec2 arrows = App::State<engine::Input>().Arrows();
  const Vec2 direction = joystick ? joystick->Direction() : Vec2{};
  if (direction.LengthSquared() >= kIdle) return direction;
  return arrows == Vec2{} ? keyboardDir_ : arrows;
}
