#pragma once
// Cache of sprites and glyphs, rasterised at the size at which they are shown and evicted when unused.
#include <string>
#include <unordered_map>

#include "engine/render/atlas.h"
#include "engine/render/fonts.h"

namespace engine {

struct Baked {
  Atlas::Spot spot;
  int w = 0, h = 0;                 // on its texture
  int margin = 0;                   // shadow on every side, part of w and h
  int left = 0, top = 0;            // of a letter: from the pen position
  Rect seen{{0.5f, 0.5f}, {1, 1}};  // the part that is not transparent, 0 to 1, y goes down
  bool solid = false;               // fully opaque
  bool plain = false;               // of one colour all over
  bool missing = false;
  int64_t used = 0;  // the last frame that drew it
  Owner pinned_by;   // not evicted while this lives
};

class Pictures {
 public:
  enum Variant : uint8_t { kPlain, kGrey, kWhite };  // white: its shape alone, for colours to be put into it

  explicit Pictures(RenderTarget& target) : atlas_(target) {}
  // `scale`: pixels in a unit, for lengths within skins.
  Baked& Sprite(const std::string& name, int w, int h, float scale, Variant variant);
  // Whether this size is one of a series, as of a bar that grows: the sprite has needed a new size in each of
  // the last steps that were drawn. The caller then rounds the size.
  bool IsResizing(const std::string& name, int w, int h, float scale, Variant variant);
  const Baked& Letter(const Fonts::Look& look);
  const Baked& White();  // a few white pixels: plain colours drawn from them do not interrupt a draw call
  void DropUnused();     // once a frame
  size_t size() const { return sprites_.size() + letters_.size(); }

 private:
  struct Key {
    std::string_view name;
    int w, h, scale;
    Variant variant;
    bool operator==(const Key&) const = default;
  };
  struct KeyHash {
    size_t operator()(const Key& k) const {
      return std::hash<std::string_view>()(k.name) ^
             size_t((uint64_t(k.w) << 34 | uint64_t(k.h) << 18 | uint64_t(k.scale) << 2 | k.variant) *
                    0x9e3779b97f4a7c15);
    }
  };
  struct LookHash {
    size_t operator()(const Fonts::Look& l) const;
  };
  struct Named {
    std::string name;  // the key points to it
    Baked picture;
  };
  Baked Make(const std::string& name, int w, int h, float scale, Variant variant);

  struct Resizing {
    int64_t step = -1;                                     // the last one that needed a new size
    int streak = 0;                                        // drawn steps in a row that did
    std::vector<std::pair<int, int>> sizes, sizes_before;  // new in that step, and in the one before
  };

  Atlas atlas_;
  Baked white_;
  std::unordered_map<std::string, Resizing> resizing_;
  std::unordered_map<Key, std::unique_ptr<Named>, KeyHash> sprites_;
  std::unordered_map<Fonts::Look, Baked, LookHash> letters_;
  int64_t frame_ = 1;
};

}  // namespace engine
