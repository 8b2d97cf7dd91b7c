#pragma once
// The display: its size in pixels and canvas units, and the cameras that look at the world.
#include <string>
#include <vector>

#include "engine/core/object.h"

namespace engine {

// An orthographic camera. The first active one is used.
class Camera : public Component {
 public:
  float size = 6.67f;  // half of the visible height, in world units
  Color ground{22, 29, 58, 255};

 private:
  void OnEnable() override;
  void OnDisable() override;
  DESCRIBE(size, ground)
};

// Names of the layers that sort the world, from back to front. The game sets them; texts of templates use
// them.
struct SortingLayers {
  std::vector<std::string> names{"Default"};
};
struct SortingLayer {
  int index = 0;
  void FromText(std::string_view name);  // throws when there is none
  std::string ToText() const;
  bool operator==(const SortingLayer&) const = default;
};

class Painter;

// The draw order of a component in the world, inherited by its object's children. By default it is the
// parent's; an order without a layer applies within the parent's layer.
struct Layered {
  SortingLayer sorting;  // an object's own `layer` is about collisions
  int order = 0;

 protected:
  void Sort(Painter& painter) const;  // first thing in Draw
};

class Screen {
 public:
  // At least 750 × 1334 canvas units, at most 1000 wide; bars beyond.
  void Resize(int pixel_width, int pixel_height);
  Vec2 Pixels() const { return pixels_; }
  Vec2 Canvas() const { return canvas_; }
  float PixelsPerUnit() const { return pixels_per_unit_; }
  Rect SafeArea() const;  // in canvas units

  Vec2 ToCanvas(Vec2 pixel) const;  // pixel: from the upper left
  Vec2 WorldToCanvas(Vec2 world) const;
  Vec2 CanvasToWorld(Vec2 canvas) const;
  Rect View() const;  // what the camera sees of the world; zero-sized without a camera
  Camera* TheCamera() const { return cameras_.empty() ? nullptr : cameras_.front(); }

  Painter* painter = nullptr;  // set by the window; null: nothing is ever drawn
  bool draws = true;           // whether this step is drawn; of several in a row only the last is
  void Draw();                 // called by the engine at the end of a step

  Screen();

 private:
  friend class Camera;
  std::vector<Camera*> cameras_;  // active ones, in the order in which they became so
  Vec2 pixels_, canvas_;
  float pixels_per_unit_ = 1;
};

}  // namespace engine
