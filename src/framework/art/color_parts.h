#pragma once
// Unused: no template of the game has it, and no code calls it.
// Components that artists put on templates to change colours and transparency.
#include "engine/render/skeleton.h"
#include "engine/ui/graphic.h"
#include "framework/objects/component_base.h"

// Blends an image back and forth between two colours, in real time.
class ImageColorPingPong : public GameComponent {
 public:
  Ref<engine::Image> image;
  Color colorFrom, colorTo;
  float speed = 1;  // blends per second
  DESCRIBE(image, colorFrom, colorTo, speed)

 private:
  void Update() override;
  float progress_ = 0;
  bool forward_ = true;
};

// Previews a hit flash: the A key fills the skeleton with `ToColor`, which fades within a second.
class ObjectColorChange : public GameComponent {
 public:
  Ref<engine::Skeleton> spineAnimRD;
  Color ToColor;
  DESCRIBE(spineAnimRD, ToColor)

 private:
  void Update() override;
};

// Makes all sprites and skeletons below it see-through while something stands behind them.
class ObjectTransparent : public ComponentBase {
 public:
  void ChangeAlpha(bool enter);
  float EnterAlpha = 1;
  DESCRIBE(EnterAlpha)
};

// Dissolve sprites, from 0 (whole) to 1 (gone): DissolveMat the one on its object, DissolveChange all below
// it. The renderer has no shaders, so they fade.
class DissolveMat : public ComponentBase {
 public:
  void UpdateDissolvePower(float value);
  DESCRIBE()
};
class DissolveChange : public ComponentBase {
 public:
  void UpdateDissolvePower(float value);
  DESCRIBE()
};
