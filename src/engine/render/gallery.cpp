#include "engine/render/gallery.h"

#include <filesystem>

#include "engine/core/app.h"
#include "engine/core/content.h"
#include "engine/core/text.h"

namespace engine {

// Until templates can be read: "+Skin" and key=value words.
static std::shared_ptr<const Object> ReadSkin(const std::string& text) {
  std::shared_ptr<Object> o(new Object("skin"), EndsFirst());
  Skin& skin = o->Add<Skin>();
  const std::string line = Replace(text, "\n", " ");
  for (auto word : Split(line, ' ')) {
    size_t equals = word.find('=');
    for (auto& f : FieldsOf<Skin>())
      if (equals != word.npos && f.name == word.substr(0, equals))
        ReadText(f.type(), f.In(&skin), word.substr(equals + 1));
  }
  return o;
}

const Gallery::Entry& Gallery::Find(const std::string& name) {
  auto [entry, fresh] = entries_.try_emplace(name);
  if (fresh) {
    Guard("picture", [&, &to = entry->second] { to = Look(name); });
    if (entry->second.kind == Entry::kMissing) LogWarning("no picture '" + name + "'");
  }
  return entry->second;
}

Gallery::Entry Gallery::Look(const std::string& name) const {
  if (auto text = ReadFile(ContentPath("skin/" + name + ".prefab")))
    return {Entry::kSkin, name, {100, 100}, ReadSkin(*text), false};
  for (const char* folder : {"art/", ""})
    for (const char* ending : {".svg", ".png", ".jpg"}) {
      std::string path = ContentPath(folder + name + ending);
      if (!std::filesystem::is_regular_file(path)) continue;
      Pixels p = LoadPixels(path);
      if (p.w == 0) throw std::runtime_error("cannot read the picture " + path);
      bool icon = *folder && name.find('/') == name.npos;
      return {path.ends_with(".svg") ? Entry::kDrawing : Entry::kPhoto,
              path,
              {float(p.w), float(p.h)},
              nullptr,
              icon};
    }
  return {Entry::kMissing, name, {100, 100}, nullptr, false};
}

}  // namespace engine
