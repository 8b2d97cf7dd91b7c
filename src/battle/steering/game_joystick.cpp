// The floating move stick. Its base jumps under the finger, an arrow turns to where the finger pulls, and on
// release the base returns to its home position.
#include "data/player/device_settings.h"
#include "engine/ui/joystick.h"
#include "framework/base.h"

class FloatingShowJoystick : public engine::Joystick {
 public:
  void OnStart() override { fixedPosition_ = base->LocalPosition(); }
  void OnPress(const engine::Pointer& pointer) override {
    base->SetPosition(pointer.at);
    Joystick::OnPress(pointer);
  }
  DESCRIBE_MORE(engine::Joystick)

 protected:
  Vec2 fixedPosition_;
};
REGISTER(FloatingShowJoystick);

class GameJoystick : public FloatingShowJoystick {
 public:
  // A player who switched the stick off does not see it, but still steers with it.
  void OnCreate() override { object().alpha = DeviceSettings::VirtualJoystick() ? 1 : 0; }

  void OnRelease(const engine::Pointer& pointer) override {
    Joystick::OnRelease(pointer);
    RotaionRoot->SetActive(false);
    base->SetLocalPosition(fixedPosition_);
  }

  Ref<Object> RotaionRoot;  // the arrow
  DESCRIBE_MORE(FloatingShowJoystick, RotaionRoot)

 private:
  void Steer(float length, Vec2 unit, Vec2 radius) override {
    Joystick::Steer(length, unit, radius);
    RotaionRoot->SetActive(true);
    RotaionRoot->SetLocalAngle(-std::atan2(unit.x, unit.y) / engine::kRadians);
  }
};
REGISTER(GameJoystick);
