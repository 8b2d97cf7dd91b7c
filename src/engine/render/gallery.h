#pragma once
// Resolves a sprite's name to a skin, an icon or another file of content/, and caches its size. Needs no
// window.
#include <string>
#include <unordered_map>

#include "engine/assets/content_index.h"
#include "engine/assets/template.h"
#include "engine/core/math.h"
#include "engine/render/skin.h"

namespace engine {

class Gallery {
 public:
  struct Entry {
    enum Kind { kMissing, kSkin, kDrawing, kPhoto } kind = kMissing;  // a drawing is as sharp at every size
    std::string path;
    Vec2 size;  // its own, in pixels
    Asset<Skin> skin;
    bool shaded = false;                      // icons of the interface stand out by a soft shadow
    std::shared_ptr<const Pixels> fetched{};  // in place of a file
    bool soft = false;  // a drawing of class "soft", such as a glow: it may be enlarged from fewer pixels
    bool stretches = false;  // a drawing that takes any shape, such as the background of a page
  };
  const Entry& Find(const std::string& name);         // a missing one is logged once
  void Add(const std::string& name, Pixels picture);  // registers a picture from memory

 private:
  Entry Look(const std::string& name) const;
  std::unordered_map<std::string, Entry> entries_;
};

}  // namespace engine
