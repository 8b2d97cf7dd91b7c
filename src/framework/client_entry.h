#pragma once
// The registry through which all code reaches the game's services: ClientEntry::Scheduler()->… They are
// components of the start scene and of the logic template, found once at launch and kept for the whole run.
// The header of each service adds its own accessor.
#include <functional>
#include <string>
#include <vector>

#include "framework/base.h"

// Base of every service that the registry lists.
class IGameFrameworkComponent : public Component {
 public:
  virtual void OnInitComponent() {}    // once, after every service has been found
  virtual void OnDataTableLoaded() {}  // once, after the last configuration table has been read
  DESCRIBE()
};

namespace ClientEntry {

struct InitFrameworkComponentsPrefabParam {
  std::string prefabPathInPathResources;  // a template below content/
  Ref<Object> parent;                     // null: the world
};
// Creates the start scene, drawn above the screens: the services and the waiting overlay.
void OpenStartScene();
// Finds the services of the start scene, instantiates the templates, lets the caller register its own
// services, then initialises all of them in order.
void InitFrameworkComponents(std::function<void()> initLogicComponents,
                             std::vector<InitFrameworkComponentsPrefabParam> preLoad);
void InitLogicComponents();
void DataTableLoaded();
const std::vector<Ref<IGameFrameworkComponent>>& GetAllComponent();

template <class T>
struct Slot {
  Ref<T> service;
};
// Returns null before launch or when the scene has no such service; dereferencing it then throws.
template <class T>
Ref<T> Find() {
  if (!App::Running()) return {};
  auto& slot = App::State<Slot<T>>().service;
  if (!slot)
    for (auto& c : GetAllComponent())
      if (auto* found = dynamic_cast<T*>(c.Get())) slot = found;
  return slot;
}

}  // namespace ClientEntry
