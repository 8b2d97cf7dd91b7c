#pragma once
// Everything that content/ holds, by path without ending: templates, data assets, texts, pictures, sounds.
#include <functional>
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
  // Loaded in a later step, in the order asked (smaller priority numbers last among those that wait). An
  // empty answer means that it cannot be loaded, which is logged once with its name. When the owner has
  // ended, nothing is loaded and whoever awaits it ends too.
  Task<Prefab> Load(Owner owner, std::string path, int priority = 99);
  // A file without its ending may be any of .txt .csv .json .xml.
  Task<std::shared_ptr<const std::string>> LoadText(Owner owner, std::string path, int priority = 99);
  // Calls back when it is the turn of a load that is asked for now.
  void InTurn(Owner owner, int priority, std::function<void()> call);

  // At once, for what is known to be small and near. `near` is the template that asks: a name without folders
  // is looked for in its folder first, then it must be the only one of that name. Throws what is wrong.
  // Where only a picture has the name, the template shows that, in canvas units.
  Prefab Get(std::string_view name, std::string_view near = "");
  // The same for what players are to see: when it is missing, a tile of this size that bears its name.
  Prefab Visible(std::string_view name, Vec2 tile);
  bool Has(std::string_view name) const;
  std::string Find(std::string_view name, std::string_view near = "") const;  // a template's path, or empty
  // The template of a component's class, else one generated from what the class describes.
  Prefab For(const ClassEntry& type, float cell_width = 0);

  // A template that no file holds, written by code or a test. It comes before a file of the same path.
  void Write(std::string path, std::string text);
  std::vector<std::string> Templates() const;  // the paths of all files

  // Forgets templates that nobody holds; they are read again when asked for. What only those held goes with
  // the next call.
  void DropUnused();

  // Faults of template files so far: "ui/UIBag.prefab:12: no class 'Buton'". Also logged as errors.
  std::vector<std::string> faults;
  void Fault(std::string text);

 private:
  Prefab Read(const std::string& path);
  struct Entry {
    std::shared_ptr<const Object> root;
    bool reading = false;
  };
  struct Waiting {
    int priority;
    Owner owner;
    std::function<void()> call;
  };
  void Arrivals();
  void Missed(const std::string& what);
  std::vector<Waiting> waiting_;            // as they will be called
  std::unordered_set<std::string> missed_;  // what was logged
  std::unordered_map<std::string, Entry> ready_;
  std::unordered_map<std::string, std::string> texts_;  // of templates that no file holds
  ContentIndex written_;
};

}  // namespace engine
