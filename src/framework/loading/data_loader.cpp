#include "framework/loading/data_loader.h"

#include "engine/assets/resources.h"
#include "framework/paths.h"

REGISTER(DataLoaderComponent);

Task<engine::Prefab> DataLoaderComponent::LoadData(Owner callbackOwner, std::string fullPath, int priority) {
  return App::State<engine::Resources>().Load(std::move(callbackOwner), Const::Path::TemplateAt(fullPath),
                                              priority);
}
void DataLoaderComponent::ReleaseUnused() { App::State<engine::Resources>().DropUnused(); }
