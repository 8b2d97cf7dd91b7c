#pragma once
// Everything that content/ holds, by path without ending: templates, data assets, texts, pictures, sounds.
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/assets/content_index.h"
#include "engine/assets/template.h"
#include "engine/async/task.h"

namespace engine {

class Resources {
 public:
  // Loaded in a later step, in the order asked (smaller priority numbers last among those that wait); an
  // empty answer means that it cannot be loaded, which is logged once with its name.
  Task<Prefab> Load(Owner owner, std::string path, int priority = 99);
  Task<std::shared_ptr<const std::string>> LoadText(Owner owner, std::string path, int priority = 99);

  // At once, for what is known to be small and near. `near` is the template that asks: a name without folders
  // is looked for in its folder first, then it must be the only one of that name. Throws what is wrong.
  Prefab Get(std::string_view name, std::string_view near = "");
  bool Has(std::string_view name) const { return !Find(name).empty(); }
  std::string Find(std::string_view name, std::string_view near = "") const;  // a template's path, or empty
  // The template of a component's class, else one generated from what the class describes.
  Prefab For(const ClassEntry& type, float cell_width = 0);

  // A template that no file holds, written by code or a test. It comes before a file of the same path.
  void Write(std::string path, std::string text);
  std::vector<std::string> Templates() const;  // the paths of all files

  void DropUnused();  // templates that nobody holds; read again when asked for

  // Faults of template files so far: "ui/UIBag.prefab:12: no class 'Buton'". Also logged as errors.
  std::vector<std::string> faults;
  void Fault(std::string text);

 private:
  Prefab Read(const std::string& path);
  struct Entry {
    std::shared_ptr<const Object> root;
    bool reading = false;
  };
  std::unordered_map<std::string, Entry> ready_;
  std::unordered_map<std::string, std::string> texts_;  // of templates that no file holds
  ContentIndex written_;
};

}  // namespace engine
