#pragma once
// Draws a sprite in the world.
#include "engine/core/object.h"
#include "engine/render/painter.h"
#include "engine/render/screen.h"

namespace engine {

class SpriteRenderer : public Component, public Layered {
 public:
  Sprite sprite;
  Color color;
  bool flipX = false, flipY = false;
  bool grey = false;
  Color fill{0, 0, 0, 0};  // mixed over the picture by its alpha: hit flashes
  bool flashes = true;     // with its figure; a shadow on the ground does not
  Tint shade;              // of the whole figure, on top of its own; a skeleton sets it for its parts
  // Where it lies around the object's pivot: 0.01 a pixel, or the object's size where it has one.
  Rect Area() const;
  void Draw(Painter& painter) override;
  DESCRIBE(sorting, order, sprite, color, flipX, flipY, grey, fill, flashes)
};

}  // namespace engine
