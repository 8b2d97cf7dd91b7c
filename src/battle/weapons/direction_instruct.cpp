#include "battle/weapons/direction_instruct.h"

#include "battle/battle.h"
#include "battle/steering/joystick_instance.h"
#include "battle/weapons/aim.h"

REGISTER(DirectionInstruct);

float DirectionInstruct::Angle() const { return engine::AngleOf(Dir()); }

Vec2 DirectionInstruct::Dir() const {
  return Battle::Instance() && TheBattle().gameMode == GameMode::Parkour ? kUp : lastDir;
}

void DirectionInstruct::Update() {
  if (Now().step == 0) return;
  const Vec2 stick = JoystickInstance::Direction();
  if (stick.Normalized() != Vec2()) lastDir = stick;
  object().SetLocalAngle(engine::AngleOf(lastDir));
}
