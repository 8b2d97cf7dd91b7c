#pragma once
// Pictures and letters ready to be drawn: made at the size in which they are shown, kept while they are used.
#include <string>
#include <unordered_map>

#include "engine/render/atlas.h"
#include "engine/render/fonts.h"

namespace engine {

struct Baked {
  Atlas::Spot spot;
  int w = 0, h = 0;                 // on its texture
  int margin = 0;                   // shadow on every side, part of w and h
  int left = 0, top = 0;            // of a letter: from its place on the base line
  Rect seen{{0.5f, 0.5f}, {1, 1}};  // the part that is not clear, 0 to 1, y goes down
  bool solid = false;               // hides all behind it
  bool missing = false;
  int64_t used = 0;
};

class Pictures {
 public:
  enum Way : uint8_t { kPlain, kGrey, kWhite };  // white: its shape alone, for colours to be put into it

  explicit Pictures(RenderTarget& target) : atlas_(target) {}
  // `scale`: pixels in a unit, for lengths within skins.
  const Baked& Sprite(const std::string& name, int w, int h, float scale, Way way);
  const Baked& Letter(const Fonts::Look& look);
  void DropUnused();  // once a frame
  size_t size() const { return sprites_.size() + letters_.size(); }

 private:
  struct Key {
    std::string_view name;
    int w, h, scale;
    Way way;
    bool operator==(const Key&) const = default;
  };
  struct KeyHash {
    size_t operator()(const Key& k) const {
      return std::hash<std::string_view>()(k.name) ^
             size_t((uint64_t(k.w) << 34 | uint64_t(k.h) << 18 | uint64_t(k.scale) << 2 | k.way) *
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
  Baked Make(const std::string& name, int w, int h, float scale, Way way);

  Atlas atlas_;
  std::unordered_map<Key, std::unique_ptr<Named>, KeyHash> sprites_;
  std::unordered_map<Fonts::Look, Baked, LookHash> letters_;
  int64_t frame_ = 1;
};

}  // namespace engine
