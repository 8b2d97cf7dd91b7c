#include "engine/assets/resources.h"

#include <algorithm>

#include "engine/assets/generated_layout.h"
#include "engine/assets/template_reader.h"
#include "engine/core/content.h"

namespace engine {
namespace {

const ContentIndex& TemplateFiles() {
  static const ContentIndex index = ContentIndex::Of({".prefab"});
  return index;
}
std::string_view WithoutEnding(std::string_view name) {
  if (name.ends_with(".prefab")) name.remove_suffix(7);
  return name;
}

}  // namespace

std::string Resources::Find(std::string_view name, std::string_view near) const {
  name = WithoutEnding(name);
  std::string path = written_.Find(name, near);
  return path.empty() ? TemplateFiles().Find(name, near) : path;
}
std::vector<std::string> Resources::Templates() const { return TemplateFiles().All(); }

void Resources::Write(std::string path, std::string text) {
  ready_.erase(path);
  if (texts_.insert_or_assign(path, std::move(text)).second) written_.Add(std::move(path));
}

Prefab Resources::Get(std::string_view name, std::string_view near) {
  const std::string path = Find(name, near);
  if (path.empty()) throw Missing("template '" + std::string(name) + "'");
  return Read(path);
}
Prefab Resources::Read(const std::string& path) {
  Entry& entry = ready_[path];  // stays in its place while others are read
  if (entry.root) return {entry.root};
  if (entry.reading) throw std::runtime_error("'" + path + "' includes itself");

  auto written = texts_.find(path);
  std::optional<std::string> text =
      written != texts_.end() ? written->second : ReadFile(ContentPath(path + ".prefab"));
  if (!text) throw Missing("file " + path + ".prefab");
  entry.reading = true;
  Own<Object> root = ReadTemplate(*this, path, std::move(*text));
  entry.reading = false;
  if (!root) throw std::runtime_error("template '" + path + "' is empty");
  entry.root =
      std::shared_ptr<const Object>(root.release(), [](const Object* o) { Bury(const_cast<Object*>(o)); });
  return {entry.root};
}

Prefab Resources::For(const ClassEntry& type, float cell_width) {
  if (const std::string own = Find(type.name); !own.empty()) return Get(own);
  const std::string path = "generated/" + std::to_string(int(cell_width)) + "/" + std::string(type.name);
  if (!texts_.contains(path)) texts_[path] = GenerateTemplate(*this, type, cell_width);
  return Read(path);  // not by its name: no other template may come to depend on it
}

void Resources::Fault(std::string text) {
  if (std::find(faults.begin(), faults.end(), text) != faults.end()) return;
  LogError(text);
  faults.push_back(std::move(text));
}

}  // namespace engine
