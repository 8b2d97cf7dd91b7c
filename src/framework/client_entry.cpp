/*
 * Builds the list of services and drives their two start-up passes. OpenStartScene creates the
 * scene that the later lookups search, so it has to run before InitFrameworkComponents. Lookups go
 * by class name through the live scene and append to one Registry kept in the state of the run;
 * nothing here takes an entry out again. The order of that list is also the order in which both
 * passes call the services.
 */
#include "framework/client_entry.h"

#include "engine/assets/resources.h"
#include "engine/core/scene.h"
#include "engine/render/letter_colors.h"
#include "engine/services/forms.h"
#include "framework/world_layers.h"

namespace {

struct Registry {
  // An entry can read as null once its component is gone, so Each tests it before the call.
  std::vector<Ref<IGameFrameworkComponent>> components;
};

// In the order in which they are initialised.
constexpr const char* kClientComponents[] = {
    "SimpleEventCallbackComponent", "GameObjectPoolComponent", "AsynConditionComponent",
    "SchedulerComponent",           "DataLoaderComponent",     "GlobalComponent",
    "FrameworkLoaderComponent",     "GameLockComponent",       "InitController"};
// InitLogicComponents has to run inside the callback of InitFrameworkComponents: services
// registered after that would miss the OnInitComponent pass.
constexpr const char* kLogicComponents[] = {
    "PreLoadResourceComponent",  "TableReferenceResourceLoaderComponent",
    "UIDisplayManagerComponent", "LogicUIComponent",
    "LogicConfigComponent",      "LogicSoundComponent",
    "StorageComonent",           "MaterialCacheComponentShell"};

// Takes the first match in the scene and stops. An unknown class and a class without an instance
// end in the same log line, and the launch goes on without the service. A name looked up twice
// would be listed twice and get its hooks twice.
void FindAndAddComponent(const char* name) {
  auto* type = engine::ClassEntry::Find(name);
  if (type)
    for (auto* c : App::State<engine::Scene>().All<IGameFrameworkComponent>())
      if (type->is(*c)) return App::State<Registry>().components.push_back(c);
  LogError("component not find:" + std::string(name));
}

// The list may grow while it is walked.
void Each(const char* pass, void (IGameFrameworkComponent::*hook)()) {
  // A hook that registers more services may make the vector reallocate, which would break
  // iterators. An index checked against a fresh size() survives this, and the late entries still
  // get the same pass.
  auto& all = App::State<Registry>().components;
  for (size_t i = 0; i < all.size(); ++i)
    if (auto* c = all[i].Get()) Guard(pass, [&] { (c->*hook)(); });
}

}  // namespace

namespace ClientEntry {

void OpenStartScene() {
  SetUpWorldLayers();
  // Texts name pure red, #ff0000, for what is missing. It could hardly be read on the game's dark grounds.
  App::State<engine::LetterColors>().replaced = {{{255, 0, 0}, {255, 120, 120}}};
  App::State<engine::Forms>();  // makes the groups of screens, which lie below
  App::State<engine::Resources>().Get("Logic/StartScene").New(&App::State<engine::Scene>().interface());
}
void InitFrameworkComponents(std::function<void()> initLogicComponents,
                             std::vector<InitFrameworkComponentsPrefabParam> preLoad) {
  for (auto* name : kClientComponents) FindAndAddComponent(name);
  // Comes before the callback so that services sitting on these templates can already be found by
  // it.
  for (auto& p : preLoad)
    App::State<engine::Resources>().Get(p.prefabPathInPathResources).New(p.parent.Get());
  // Calling an empty std::function would throw. Without a callback the pass below still runs for
  // the services found so far.
  if (initLogicComponents)
    initLogicComponents();
  else
    LogError("initLogicComponents 没有调用");
  Each("OnInitComponent", &IGameFrameworkComponent::OnInitComponent);
}
void InitLogicComponents() {
  for (auto* name : kLogicComponents) FindAndAddComponent(name);
}
void DataTableLoaded() { Each("OnDataTableLoaded", &IGameFrameworkComponent::OnDataTableLoaded); }
const std::vector<Ref<IGameFrameworkComponent>>& GetAllComponent() {
  return App::State<Registry>().components;
}

}  // namespace ClientEntry
