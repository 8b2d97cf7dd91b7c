/*
 * Resolves short names through a map from a file's bare name to all paths that end in it.
 * Templates and Pictures each scan the content folder on their first call and keep the result
 * until the program ends. Paths are relative to that folder, with forward slashes and no
 * extension, and names must be given likewise.
 */
#include "engine/assets/content_index.h"

#include <algorithm>
#include <filesystem>

#include "engine/core/content.h"

namespace engine {

std::string ContentIndex::Find(std::string_view name, std::string_view near) const {
  auto it = by_name_.find(std::string(name.substr(name.rfind('/') + 1)));
  if (it == by_name_.end()) return "";
  auto& paths = it->second;
  // "Row" near "ui/shop/Page" becomes "ui/shop/Row". With no folder in `near` this is the name
  // itself.
  const std::string beside = std::string(near.substr(0, near.rfind('/') + 1)).append(name);
  for (std::string_view exact : {std::string_view(beside), name})
    if (std::find(paths.begin(), paths.end(), exact) != paths.end()) return std::string(exact);

  // The slash makes whole folder names match: "shop/Row" does not find "ui/workshop/Row".
  const std::string end = "/" + std::string(name);
  std::string found;
  for (auto& path : paths) {
    if (!path.ends_with(end)) continue;
    if (!found.empty()) throw std::runtime_error("'" + std::string(name) + "' is " + found + " or " + path);
    found = path;
  }
  return found;
}

// A name that includes a folder is no key of the map, so it goes straight to Find. The folder is
// compared as plain text: "ui/shop" also admits "ui/shopping/".
std::string ContentIndex::FindPreferring(std::string_view name, std::string_view folder) const {
  ContentIndex below;
  if (auto it = by_name_.find(std::string(name)); it != by_name_.end())
    for (auto& path : it->second)
      if (path.starts_with(folder)) below.Add(path);
  const std::string found = below.Find(name);
  return found.empty() ? Find(name) : found;
}

std::vector<std::string> ContentIndex::All() const {
  std::vector<std::string> all;
  for (auto& [name, paths] : by_name_) all.insert(all.end(), paths.begin(), paths.end());
  // The map has no fixed order; sorting makes the result repeatable.
  std::sort(all.begin(), all.end());
  return all;
}

static ContentIndex FilesWith(std::initializer_list<std::string_view> endings) {
  namespace fs = std::filesystem;
  ContentIndex index;
  const fs::path root = ContentPath();
  for (auto& file : fs::recursive_directory_iterator(root, fs::directory_options::follow_directory_symlink)) {
    const std::string ending = file.path().extension().string();
    if (std::find(endings.begin(), endings.end(), ending) == endings.end()) continue;
    index.Add(file.path().lexically_relative(root).replace_extension().generic_string());
  }
  return index;
}
const ContentIndex& ContentIndex::Templates() {
  static const ContentIndex index = FilesWith({".prefab"});
  return index;
}
const ContentIndex& ContentIndex::Pictures() {
  static const ContentIndex index = FilesWith({".svg", ".png", ".jpg"});
  return index;
}

}  // namespace engine
