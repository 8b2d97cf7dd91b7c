#pragma once
// Small components of the battle scene's template.
#include "engine/render/sprite_renderer.h"
#include "framework/objects/component_base.h"

// A box as large as the camera's view. It hangs below the camera.
class GameViewBlock : public GameComponent {
 public:
  Vec2 GetViewBound();  // fits the box to the view and returns its size
  DESCRIBE()
};

// The settings of a day-and-night cycle. Scenery may carry one; nothing runs it.
class DateFromGame : public ComponentBase {
 public:
  bool IsNight = false;
  int32_t Day = 0, Week = 1;
  float DayTime = 120, NightTime = 60;  // seconds
  DESCRIBE(IsNight, Day, Week, DayTime, NightTime)
};

// Marks the object from which enemies are searched.
class GetRangeActor : public ComponentBase {
  DESCRIBE()
};

// The white flash of a bomb, over the whole field. It is hidden while idle and runs on real time.
class BombWhiteLight : public GameComponent {
 public:
  Ref<engine::SpriteRenderer> image;
  float fadeTime = 0.35f;
  void Bomb();
  DESCRIBE(image, fadeTime)
};
