#pragma once
// Loads and unloads scenes, the templates that hold the world's scenery, one job at a time in the order of
// the requests.
#include <deque>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/object.h"

namespace engine {

class Scenes : public Living {
 public:
  // The scene appears in a later step. `Loaded` is raised in the step after, when the OnStart hooks of its
  // objects have run. A missing template appears as a placeholder tile with its name.
  void Load(std::string asset);
  void Unload(const std::string& asset);  // waits for a load that is under way
  Event<std::string> Loaded;
  Event<std::string, std::string> Failed;  // asset and message
  Event<std::string> Unloaded;

  Object* Find(std::string_view asset) const;  // null unless it is loaded
  bool IsLoading(std::string_view asset) const { return Waits(asset, true); }
  bool IsUnloading(std::string_view asset) const { return Waits(asset, false); }

 private:
  struct Job {
    std::string asset;
    bool load;
  };
  struct Entry {
    std::string asset;
    Ref<Object> object;
  };
  bool Waits(std::string_view asset, bool load) const;
  void Enter(Job job);
  void Begin();
  void Work();

  std::deque<Job> jobs_;  // the first is running
  std::vector<Entry> scenes_;
};

}  // namespace engine
