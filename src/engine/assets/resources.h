#pragma once
// Loads and caches what content/ holds, by path without extension: templates, data assets, texts, pictures.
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
  // Loads asynchronously, higher priority first, then in the order of the requests. Returns a null Prefab on
  // failure, which is logged once. The load is cancelled when the owner ends.
  Task<Prefab> Load(Owner owner, std::string path, int priority = 99);
  // Without an extension the file may be any of .txt .csv .json .xml.
  Task<std::shared_ptr<const std::string>> LoadText(Owner owner, std::string path, int priority = 99);
  // Queues a callback as if it were a load.
  void InTurn(Owner owner, int priority, std::function<void()> call);

  // Loads synchronously, for what is known to be small. `near` is the template that asks: a name without
  // folders is looked for in its folder first, then it must be the only one of that name. Throws on failure.
  // Where only a picture has the name, the template shows that, in canvas units.
  Prefab Get(std::string_view name, std::string_view near = "");
  // Like Get, but a missing template becomes a placeholder tile of this size that shows its name.
  Prefab Visible(std::string_view name, Vec2 tile);
  bool Has(std::string_view name) const;
  std::string Find(std::string_view name, std::string_view near = "") const;  // a template's path, or ""
  // The template of a component's class, else one generated from what the class describes.
  Prefab For(const ClassEntry& type, float cell_width = 0);

  // Registers a template from memory. It overrides a file of the same path.
  void Write(std::string path, std::string text);
  std::vector<std::string> Templates() const;  // the paths of all files

  // Evicts templates that nobody holds. Those that only evicted ones held go with the next call.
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
