#pragma once
// Loads what code and tables name by path: templates and data assets.
#include "engine/assets/template.h"
#include "framework/client_entry.h"

class DataLoaderComponent : public IGameFrameworkComponent {
 public:
  // Arrives in a later step, empty when it cannot be loaded, which is logged. When the owner has ended,
  // whoever waits ends too.
  Task<engine::Prefab> LoadData(Owner callbackOwner, std::string fullPath, int priority = 99);
  void ReleaseUnused();  // forgets what nobody holds; also when the system is short of memory
  void OnInitComponent() override;

  // ---- Unused: nothing in the game calls these
  // Loads all paths at once. Returns each with its template, which is null where the load failed.
  static Task<engine::OrderedMap<std::string, engine::Prefab>> LoadDatas(Owner callbackOwner,
                                                                         StringList pathList);
  Owner NoReleaseOwner() { return App::Current().Lifetime(); }  // for loads that nobody in particular needs
  DESCRIBE()
};

namespace ClientEntry {
inline Ref<DataLoaderComponent> DataLoader() { return Find<DataLoaderComponent>(); }
}  // namespace ClientEntry
