#include "battle/steering/joystick_instance.h"

#include "engine/host/input.h"

REGISTER(JoystickInstance);

Vec2 JoystickInstance::Direction() {
  const auto stick = Instance();
  return stick ? stick->StickDirection() : Vec2{};
}

Vec2 JoystickInstance::StickDirection() const {
  constexpr float kIdle = 1e-10f;  // squared length
  const Vec2 direction = joystick ? joystick->Direction() : Vec2{};
  return direction.LengthSquared() >= kIdle ? direction : keyboardDir_;
}

void JoystickInstance::Update() { keyboardDir_ = App::State<engine::Input>().Arrows(); }
