#include "battle/scene/scene_parts.h"

#include "engine/physics/physics.h"

REGISTER(GameViewBlock);
REGISTER(DateFromGame);
REGISTER(GetRangeActor);
REGISTER(BombWhiteLight);

Vec2 GameViewBlock::GetViewBound() {
  const Vec2 size = App::State<engine::Screen>().View().size;
  if (auto* box = object().Find<engine::BoxCollider>()) box->size = size;
  return size;
}

void BombWhiteLight::Bomb() {
  Show();
  const auto set = [this](float alpha) { image->color = Color{}.Faded(alpha); };
  set(0);
  engine::Tween(*this, 0, 1, fadeTime, set,
                {.times = 2, .back_and_forth = true, .real_time = true, .key = "flash"})
      .Done([this] { Hide(); });
}
