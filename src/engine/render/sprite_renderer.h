#pragma once
// Pictures that stand in the world, and what all that is drawn there has in common: its place in the order.
#include "engine/core/object.h"
#include "engine/render/painter.h"
#include "engine/render/screen.h"

namespace engine {

// Base of what sorts itself. Left alone it lies where its parents do; an order alone counts within their
// layer. It holds for all below the object.
class Layered : public Component {
 public:
  SortingLayer sorting;  // the layer; an object's own `layer` is about collisions
  int order = 0;
  DESCRIBE(sorting, order)

 protected:
  void Sort(Painter& painter) const;  // first thing in Draw
};

class SpriteRenderer : public Layered {
 public:
  Sprite sprite;
  Color color;
  bool flipX = false, flipY = false;
  bool grey = false;
  Color fill{0, 0, 0, 0};  // mixed over the picture by its alpha: hit flashes
  Tint shade;              // of the whole figure, on top of its own; a skeleton sets it for its parts
  // Where it lies around the object's pivot: 0.01 a pixel, or the object's size where it has one.
  Rect Area() const;
  void Draw(Painter& painter) override;
  DESCRIBE_MORE(Layered, sprite, color, flipX, flipY, grey, fill)
};

}  // namespace engine
