#pragma once
// A bar in the world for hit points, cooldowns and progress. It scales its fill along x.
#include "framework/base.h"

class Slider2D : public Component {
 public:
  Ref<Object> bar;  // the fill, with its pivot at the left end
  Vec2 size{1, 1};  // its scale

  void SetState(float current, float max);
  void ShowCooldown(float time, float cooldown);  // hides the bar for one too short to read
  DESCRIBE(bar, size)
};
