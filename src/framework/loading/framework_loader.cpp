/*
 * Shows entities from templates and replaces the scene in two stages, scenery and then logic
 * entity. Entities and scene changes draw their ids from one counter, so an id also tells which
 * change is the newest. A change that finds a newer one after a wait gives up.
 */
#include "framework/loading/framework_loader.h"

#include "engine/assets/resources.h"
#include "engine/services/events.h"
#include "engine/services/scenes.h"
#include "framework/locks/game_lock.h"
#include "framework/paths.h"

REGISTER(FrameworkLoaderComponent);
REGISTER(EntityBase);
REGISTER(NodeEntity);

using Const::Path::TemplateAt;

Task<Ref<EntityBase>> FrameworkLoaderComponent::LoadEntity(std::string prefabEntityPath, std::any userData,
                                                           Ref<EntityBase> parent, std::string groupName,
                                                           const std::type_info* logic) {
  auto entity = co_await App::State<engine::Entities>().Show(
      {.id = ++last_id_,
       .asset = TemplateAt(prefabEntityPath),
       .logic = engine::ClassEntry::Find(logic ? *logic : typeid(EntityBase)),
       .group = groupName,
       .data = userData});
  Ref<EntityBase> shown = dynamic_cast<EntityBase*>(entity.Get());
  if (shown && !logic && !App::State<engine::Resources>().Has(TemplateAt(prefabEntityPath))) {
    App::State<engine::Entities>().Hide(shown->id());  // a tile without behaviour, which nobody would remove
    co_return {};
  }
  if (shown && parent) shown->object().SetParent(&parent->object());
  co_return shown;
}

Ref<EntityBase> FrameworkLoaderComponent::LoadEntityNow(std::string_view prefabEntityPath) {
  const auto entity =
      App::State<engine::Entities>().ShowNow({.id = ++last_id_,
                                              .asset = TemplateAt(prefabEntityPath),
                                              .logic = engine::ClassEntry::Find(typeid(EntityBase))});
  return dynamic_cast<EntityBase*>(entity.Get());
}

Task<Ref<SceneBase>> FrameworkLoaderComponent::LoadSceneComplete(std::string artSceneName,
                                                                 std::string logicScenePrefabName,
                                                                 std::any userData) {
  auto& scenes = App::State<engine::Scenes>();
  auto& entities = App::State<engine::Entities>();
  // Hides the logic scene of the previous change. Before the first change the id is 0, which no
  // entity gets here, since ids start at 1.
  entities.Hide(newest_change_);
  // If change 7 is still waiting when change 8 begins, newest_change_ becomes 8, and 7 sees the
  // difference as soon as it resumes.
  const int32_t change = newest_change_ = ++last_id_;
  if (!_curSceneName.empty()) scenes.Unload(_curSceneName);
  _curSceneName = TemplateAt(artSceneName);
  try {
    co_await scenes.Load(_curSceneName);
  } catch (const std::exception& e) {
    // Tested before the failure is reported: a load that a newer change has overtaken must not
    // raise DataBroken.
    if (change != newest_change_) co_return {};
    LogError(std::string("load scene failed:") + e.what());
    engine::Fire(DataBroken{_curSceneName});
    co_return {};
  }
  // Without this test an overtaken change would still show its logic scene beside the newer one.
  if (change != newest_change_ || logicScenePrefabName.empty()) co_return {};

  auto entity =
      co_await entities.Show({.id = change, .asset = TemplateAt(logicScenePrefabName), .data = userData});
  Ref<SceneBase> scene = dynamic_cast<SceneBase*>(entity.Get());
  // A null scene counts as broken data only for the newest change; an older one may be null
  // because its entity was hidden by the next.
  if (!scene && change == newest_change_) engine::Fire(DataBroken{logicScenePrefabName});
  co_return scene;
}
