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

void FrameworkLoaderComponent::OnInitComponent() {
  auto& scenes = App::State<engine::Scenes>();
  scenes.Loaded.Add(this, [this](auto& asset) { ArtSceneCame(asset, ""); });
  scenes.Failed.Add(this, &FrameworkLoaderComponent::ArtSceneCame);
}
void FrameworkLoaderComponent::ArtSceneCame(const std::string& asset, const std::string& fault) {
  if (loading_.empty() || loading_.front() != asset) return;  // somebody else has loaded it
  loading_.pop_front();
  if (!loading_.empty()) return;  // of an earlier change
  if (fault.empty()) return std::exchange(art_, nullptr)->Set(true);
  LogError("load scene failed:" + fault);
  engine::Fire(DataBroken{_curSceneName});
  art_ = nullptr;  // nobody goes on from here
}

Task<Ref<SceneBase>> FrameworkLoaderComponent::LoadSceneComplete(std::string artSceneName,
                                                                 std::string logicScenePrefabName,
                                                                 std::any userData) {
  auto& scenes = App::State<engine::Scenes>();
  auto& entities = App::State<engine::Entities>();
  entities.Hide(logic_id_);
  const int32_t id = logic_id_ = ++last_id_;
  if (!_curSceneName.empty()) scenes.Unload(_curSceneName);
  _curSceneName = TemplateAt(artSceneName);
  scenes.Load(_curSceneName);
  loading_.push_back(_curSceneName);

  if (art_) art_->Set(false);
  art_ = std::make_unique<engine::TaskSource<bool>>();
  const bool there = co_await art_->Await();
  if (!there || logicScenePrefabName.empty()) co_return {};

  auto entity =
      co_await entities.Show({.id = id, .asset = TemplateAt(logicScenePrefabName), .data = userData});
  Ref<SceneBase> scene = dynamic_cast<SceneBase*>(entity.Get());
  if (!scene && id == logic_id_) engine::Fire(DataBroken{logicScenePrefabName});
  co_return scene;
}
