#pragma once
// Images and labels. Both can also be placed in the world, where `sorting` and `order` decide the draw order.
#include <functional>
#include <string>

#include "engine/core/object.h"
#include "engine/render/painter.h"
#include "engine/render/screen.h"

namespace engine {

// Base of everything visible that covers its object's rectangle.
class Graphic : public Component, public Layered {
 public:
  Color color;
  bool catches = true;  // blocks the pointer for everything behind it; turn off for decoration
  DESCRIBE(color, catches, sorting, order)
};

class Image : public Graphic {
 public:
  Sprite sprite;
  bool grey = false;
  Color flash{0, 0, 0, 0};  // mixed into the picture by its alpha: hits, freezing
  float fill = 1;           // how much of it is drawn, 0 to 1
  int direction = 1;        // where the fill grows: 1 right, -1 left, 2 up, -2 down, 0 round
  void SetNativeSize();     // resizes the object to the sprite's size
  // Returns a callback that sets a sprite which arrives later. It does nothing once the image is destroyed,
  // or shows or awaits another sprite.
  std::function<void(const Sprite&)> Awaited();
  void Draw(Painter& painter) override;
  DESCRIBE_MORE(Graphic, sprite, grey, flash, fill, direction)

 private:
  uint32_t awaited_ = 0;  // counts pictures that were asked for
};

class Label : public Graphic, public TextStyle {
 public:
  std::string text;
  int shown = -1;  // number of visible characters; -1: all
  using Graphic::color;
  Label() { catches = false; }
  TextLayout Layout() const;  // as it is drawn now
  void Draw(Painter& painter) override;
  DESCRIBE_MORE(Graphic, text, shown, size, outline, edge, bottom, spacing, align, vertical, wrap, fit, tags)
};

}  // namespace engine
