#pragma once
// Thick lines: a polyline through given points, and a trail behind a moving object.
#include <vector>

#include "engine/render/sprite_renderer.h"

namespace engine {

class Line : public Component, public Layered {
 public:
  std::vector<Vec2> points;  // in the object's space; may be replaced at any time
  bool closed = false;
  float width = 0.1f;
  Sprite sprite;   // lies along the line; without one the line is plain
  float tile = 0;  // the length after which the sprite repeats; 0: stretched over the whole line
  Color color;
  void Draw(Painter& painter) override;
  DESCRIBE(sorting, order, points, closed, width, sprite, tile, color)
};

class Trail : public Component, public Layered {
 public:
  float seconds = 0.5f;                // how long it stays
  float width = 0.2f, last_width = 0;  // in the world, whatever the object's scale
  float factor = 1;                    // of both widths, for code
  Sprite sprite;
  Color color, last_color{255, 255, 255, 0};
  void Clear();  // call after teleporting
  void Draw(Painter& painter) override;
  DESCRIBE(sorting, order, seconds, width, last_width, sprite, color, last_color)

 private:
  void OnEnable() override { Clear(); }
  void LateUpdate() override;
  struct Spot {
    Vec2 at;  // in the world
    double time;
  };
  std::vector<Spot> spots_;  // oldest first
};

}  // namespace engine
