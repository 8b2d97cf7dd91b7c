/*
 * Passes loads of templates and data assets on to the engine's resources, after turning the given
 * path into a template path. It also drops unused resources and sounds, on request or when the
 * system reports low memory.
 */
#include "framework/loading/data_loader.h"

#include "engine/assets/resources.h"
#include "engine/host/device.h"
#include "engine/services/events.h"
#include "engine/services/sounds.h"
#include "framework/paths.h"

REGISTER(DataLoaderComponent);

Task<engine::Prefab> DataLoaderComponent::LoadData(Owner callbackOwner, std::string fullPath, int priority) {
  return App::State<engine::Resources>().Load(std::move(callbackOwner), Const::Path::TemplateAt(fullPath),
                                              priority);
}

Task<engine::OrderedMap<std::string, engine::Prefab>> DataLoaderComponent::LoadDatas(Owner callbackOwner,
                                                                                     StringList pathList) {
  std::vector<Task<engine::Prefab>> loads;
  // All loads are requested before the first is awaited, so they need not wait for each other. The
  // results are then collected in the order of pathList, whichever arrives first.
  for (auto& path : pathList) loads.push_back(ClientEntry::DataLoader()->LoadData(callbackOwner, path));
  engine::OrderedMap<std::string, engine::Prefab> loaded;
  for (size_t i = 0; i < loads.size(); ++i) {
    const engine::Prefab prefab = co_await loads[i];
    loaded.Set(pathList[i], prefab);
  }
  co_return loaded;
}

void DataLoaderComponent::OnInitComponent() {
  engine::EventOf<engine::LowMemory>().Add(this, [this](auto&) { ReleaseUnused(); });
}

void DataLoaderComponent::ReleaseUnused() {
  App::State<engine::Resources>().DropUnused();
  App::State<engine::Sounds>().DropUnused();
}
