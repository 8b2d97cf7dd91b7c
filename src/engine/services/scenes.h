#pragma once
// Loads and unloads scenes, the templates that hold the world's scenery, one job at a time in the order of
// the requests.
#include <deque>
#include <string>
#include <vector>

#include "engine/async/task.h"
#include "engine/core/object.h"

namespace engine {

class Scenes : public Living {
 public:
  // The scene appears in a later step. The task completes in the step after, when the OnStart hooks of its
  // objects have run; it throws when the scene is there already or its template cannot be read. A missing
  // template appears as a placeholder tile with its name.
  Task<Ref<Object>> Load(std::string asset);
  void Unload(const std::string& asset);  // waits for a load that is under way

  Object* Find(std::string_view asset) const;  // null unless it is loaded
  bool IsLoading(std::string_view asset) const { return Waits(asset, true); }
  bool IsUnloading(std::string_view asset) const { return Waits(asset, false); }

 private:
  struct Job {
    std::string asset;
    std::shared_ptr<TaskSource<Ref<Object>>> loaded;  // null: unloads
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
