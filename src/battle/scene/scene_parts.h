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

// The white flash of a bomb, over the whole field. It is hidden while idle and runs on real time.
class BombWhiteLight : public GameComponent {
 public:
  Ref<engine::SpriteRenderer> image;
  float fadeTime = 0.35f;
  void Bomb();
  DESCRIBE(image, fadeTime)
};
