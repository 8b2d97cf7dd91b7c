#pragma once
// Draws one frame: first the world through its camera, then the interface in canvas units. The engine walks
// the tree and calls Component::Draw; whatever is drawn there is placed in the object's own space.
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/math.h"
#include "engine/render/text_layout.h"

namespace engine {

// A picture by name: a skin (content/skin), an icon (content/art) or a path below content/. Missing ones show
// as a tile with their name on it.
struct Sprite {
  std::string name;
  explicit operator bool() const { return !name.empty(); }
  bool operator==(const Sprite&) const = default;
  void FromText(std::string_view s) { name = s; }
  std::string ToText() const { return name; }
};

// How a picture is coloured.
struct Tint {
  Color color;             // multiplied
  bool grey = false;       // without its colours
  Color fill{0, 0, 0, 0};  // mixed over the picture by its alpha, inside its shape: hit flashes, freezing
  bool operator==(const Tint&) const = default;
};

struct Vertex {
  Vec2 at, uv;
  Color color;
};

class Painter {
 public:
  // In the space of the object being drawn.
  void Picture(const Sprite& sprite, const Rect& to, const Tint& tint = {});
  // Part of a picture: from 0 to `to` along an axis (1 right, -1 left, 2 up, -2 down) or, with 0, as a sector
  // that grows clockwise from above.
  void Filled(const Sprite& sprite, const Rect& to, float amount, int direction, const Tint& tint = {});
  void Text(const std::string& text, const TextStyle& style, const Rect& to, int shown = -1);
  void Mesh(const Sprite& sprite, const std::vector<Vertex>& vertices, const std::vector<uint16_t>& indices);

  // Only in the world: what is drawn next lies in this layer (an index into SortingLayers) and order; equal
  // ones follow the tree.
  void Sort(int layer, int order);

  // A picture's own size: canvas units in the interface, 0.01 a pixel in the world.
  static Vec2 SizeOf(const Sprite& sprite);

 protected:
  Painter() = default;
  ~Painter() = default;
};

}  // namespace engine
