#pragma once
// Draws one frame: first the world through its camera, then the interface in canvas units. The engine walks
// the tree and calls Component::Draw; whatever is drawn there is in the object's local space.
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/living.h"
#include "engine/core/math.h"
#include "engine/render/text_layout.h"

namespace engine {

class Object;
struct Baked;
class RenderTarget;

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

// Recolours letters by their position in the text's bounds, from (0, 0) at the lower left to (1, 1).
using TextShade = std::function<Color(Color letter, Vec2 position)>;

class Painter {
 public:
  // In the space of the object being drawn. A negative size mirrors the picture.
  void Picture(const Sprite& sprite, const Rect& to, const Tint& tint = {});
  // Part of a picture: from 0 to `to` along an axis (1 right, -1 left, 2 up, -2 down) or, with 0, as a sector
  // that grows clockwise from above.
  void Filled(const Sprite& sprite, const Rect& to, float amount, int direction, const Tint& tint = {});
  // Sizes of letters are canvas units in the interface and pixels, 0.01 each, in the world.
  void Text(const std::string& text, const TextStyle& style, const Rect& to, int shown = -1,
            const TextShade& shade = {});
  // Triangles; uv runs over the picture from its upper left corner. Without a sprite they are plain colours.
  void Mesh(const Sprite& sprite, const std::vector<Vertex>& vertices, const std::vector<uint16_t>& indices);

  // For crowds in the world: StampOf looks a picture up once, for this size, and Print draws it any number of
  // times, also stretched. A stamp is valid until the end of the frame.
  struct Stamp {
    const Sprite* sprite = nullptr;
    const Baked* plain = nullptr;  // null: the picture is missing
    const Baked* white = nullptr;
    Vec2 grown;  // factor for the margin around it
  };
  Stamp StampOf(const Sprite& sprite, Vec2 size);
  void Print(const Stamp& stamp, const Rect& to, Color color, Color fill);

  // Only in the world: what this object and those below it draw from now on lies in this layer (an index into
  // SortingLayers; 0: the one where it lies already) and order. Equal ones follow the tree.
  void Sort(int layer, int order);

  // A picture's own size in pixels: canvas units in the interface, 0.01 each in the world.
  static Vec2 SizeOf(const Sprite& sprite);

  // Created by a Window or a Snapshot.
  explicit Painter(RenderTarget& target);
  ~Painter();
  Painter(const Painter&) = delete;
  void Frame();  // draws the whole scene as the Screen shows it
  // Caches a sprite of the world as it will be drawn at this size (zero: its own) and scale. See
  // prepare_art.h.
  void Prepare(const Owner& owner, const Sprite& sprite, Vec2 size, float scale);
  int Calls() const;    // draw calls of the last frame
  size_t Kept() const;  // cached pictures and glyphs

 private:
  struct Piece;
  struct Work;
  void Tree(const Object& o, float alpha);
  void Quad(const Baked& picture, const Rect& to, const Rect& part, Color above, Color below);
  template <class Draw>
  void Coloured(const Sprite& sprite, const Rect& to, const Tint& tint, Draw draw);
  void Nameplate(const Sprite& sprite, const Rect& to);
  std::unique_ptr<Work> work_;
};

}  // namespace engine
