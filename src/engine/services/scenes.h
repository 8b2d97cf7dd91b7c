#pragma once
// The scenery of the world: templates of which one at a time is loaded or unloaded, in the order asked.
#include <deque>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/object.h"

namespace engine {

class Scenes : public Living {
 public:
  // The scene appears in a later step and is told in the one after, when the OnStart hooks of its objects
  // have run. A missing template appears as a tile that bears its name.
  void Load(std::string asset);
  void Unload(const std::string& asset);  // asked for while it loads: when that is done
  Event<std::string> Loaded;
  Event<std::string, std::string> Failed;  // asset and message
  Event<std::string> Unloaded;

  Object* Find(std::string_view asset) const;  // a loaded one; may be empty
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

  std::deque<Job> jobs_;  // the first is at work
  std::vector<Entry> scenes_;
};

}  // namespace engine
