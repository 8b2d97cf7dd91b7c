#include "engine/render/gallery.h"

#include <cmath>
#include <filesystem>

#include "engine/assets/resources.h"
#include "engine/core/app.h"
#include "engine/core/content.h"
#include "engine/core/text.h"
#include "engine/render/svg_check.h"

namespace engine {
namespace {

// Of the <svg> element; empty when it has none.
std::string_view Attribute(std::string_view svg, const std::string& name) {
  svg.remove_prefix(std::min(svg.find("<svg"), svg.size()));
  svg = svg.substr(0, svg.find('>'));
  const std::string opening = " " + name + "=\"";
  const size_t at = svg.find(opening);
  if (at == svg.npos) return {};
  svg.remove_prefix(at + opening.size());
  return svg.substr(0, svg.find('"'));
}

// Saves rasterising a drawing only to learn its size. Zero when it is not plainly stated.
Vec2 DeclaredSize(std::string_view svg) {
  std::string_view width = Attribute(svg, "width"), height = Attribute(svg, "height");
  const auto box = Split(Attribute(svg, "viewBox"), ' ');
  if (width.empty() && height.empty() && box.size() == 4) {
    width = box[2];
    height = box[3];
  }
  if (!HasSaneNumbers(svg)) return {};
  return {std::ceil(ParseOr0<float>(width)), std::ceil(ParseOr0<float>(height))};
}

}  // namespace

static constexpr const char* kEndings[] = {".svg", ".png", ".jpg"};

const Gallery::Entry& Gallery::Find(const std::string& name) {
  auto [entry, fresh] = entries_.try_emplace(name);
  if (fresh) {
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
  if (std::string skin = "skin/" + name; !resources.Find(skin).empty())
    return {Entry::kSkin, name, {100, 100}, {resources.Get(skin).root}, false};
  const std::string found = ContentIndex::Pictures().FindPreferring(name, "art/");
  for (const char* ending : kEndings) {
    const std::string path = ContentPath(found + ending);
    if (found.empty() || !std::filesystem::is_regular_file(path)) continue;
    const std::string bytes = ReadFile(path).value_or("");
    const bool drawing = path.ends_with(".svg"), icon = found.starts_with("art/");
    Vec2 size = drawing ? DeclaredSize(bytes) : Vec2{};
    if (size.x <= 0 || size.y <= 0) {
      const Pixels p = ReadPixels(bytes);
      if (p.w == 0) throw std::runtime_error("cannot read the picture " + path);
      size = {float(p.w), float(p.h)};
    }
    const bool soft = drawing && Attribute(bytes, "class") == "soft";
    return {drawing ? Entry::kDrawing : Entry::kPhoto, path, size, {}, icon, {}, soft};
  }
  return {Entry::kMissing, name, {100, 100}, {}, false};
}

}  // namespace engine
