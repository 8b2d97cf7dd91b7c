/*
 * Turns names of pictures into entries with a kind, a path and a size. Find asks Look once for
 * each name and keeps the answer, a missing one included. Add puts a picture from memory into the
 * same cache, in place of whatever the name meant before.
 */
#include "engine/render/gallery.h"

#include <filesystem>

#include "engine/assets/resources.h"
#include "engine/core/app.h"
#include "engine/core/content.h"
#include "engine/render/svg.h"

namespace engine {

// In order of preference: a drawing wins over a photo of the same name.
static constexpr const char* kEndings[] = {".svg", ".png", ".jpg"};

const Gallery::Entry& Gallery::Find(const std::string& name) {
  auto [entry, fresh] = entries_.try_emplace(name);
  if (fresh) {
    // The entry already stands in the map as kMissing, so if Look throws, nothing is assigned and
    // it stays missing.
    Guard("picture", [&, &to = entry->second] { to = Look(name); });
    if (entry->second.kind == Entry::kMissing) LogWarning("no picture '" + name + "'");
  }
  return entry->second;
}

void Gallery::Add(const std::string& name, Pixels picture) {
  const Vec2 size{float(picture.w), float(picture.h)};
  entries_[name] = {Entry::kPhoto, name, size, {}, false, std::make_shared<Pixels>(std::move(picture))};
}

Gallery::Entry Gallery::Look(const std::string& name) const {
  auto& resources = App::State<Resources>();
  // A skin hides a picture file of the same name.
  if (std::string skin = "skin/" + name; !resources.Find(skin).empty())
    return {Entry::kSkin, name, {100, 100}, {resources.Get(skin).root}, false};
  const std::string found = ContentIndex::Pictures().FindPreferring(name, "art/");
  for (const char* ending : kEndings) {
    const std::string path = ContentPath(found + ending);
    if (found.empty() || !std::filesystem::is_regular_file(path)) continue;
    const std::string bytes = ReadFile(path).value_or("");
    const bool drawing = path.ends_with(".svg"), icon = found.starts_with("art/");
    Vec2 size = drawing ? SvgSize(bytes) : Vec2{};
    // Photos get here with size zero, and so do drawings for which SvgSize finds none; both are
    // measured by decoding them.
    if (size.x <= 0 || size.y <= 0) {
      const Pixels p = ReadPixels(bytes);
      if (p.w == 0) throw std::runtime_error("cannot read the picture " + path);
      size = {float(p.w), float(p.h)};
    }
    const bool soft = drawing && SvgAttribute(bytes, "class") == "soft";
    const bool stretches = drawing && SvgAttribute(bytes, "preserveAspectRatio") == "none";
    return {drawing ? Entry::kDrawing : Entry::kPhoto, path, size, {}, icon, {}, soft, stretches};
  }
  return {Entry::kMissing, name, {100, 100}, {}, false};
}

}  // namespace engine
