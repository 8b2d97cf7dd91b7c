/*
 * Loads actors by path through the current logic scene, or straight through the framework loader
 * when no scene is there. An empty name yields an empty result without a request for a template.
 * Removal goes by entity id.
 */
#include "framework/loading/actor_loaders.h"

#include "framework/loading/data_loader.h"
#include "framework/loading/framework_loader.h"

namespace Utils::Actor {
namespace {

Task<Ref<EntityBase>> Load(std::string url, LifeRef<EntityBase> parent, bool has_parent) {
  auto scene = SceneBase::CurrentLogicScene();
  auto load =
      scene ? scene->AddEntity(url, {}, parent.Get()) : ClientEntry::FrameworkLoader()->LoadEntity(url);
  auto entity = co_await load;
  if (!entity) co_return {};
  // The reference to the parent is null both when none was given and when it died during the wait.
  // has_parent, taken before the wait, tells the two apart, so only an entity that has lost its
  // parent is removed.
  if (has_parent && !parent) {
    RemoveScenesEntity(entity);
    co_return {};
  }
  entity->object().name += std::to_string(entity->id());
  co_return entity;
}
template <class T>
Task<T> Nothing() {
  co_return {};
}

}  // namespace

Task<Ref<EntityBase>> LoadPerfab(std::string url, EntityBase* parent) {
  return url.empty() ? Nothing<Ref<EntityBase>>() : Load(std::move(url), parent, parent);
}
Task<engine::Prefab> LoadEnemyWeaponDataASync(Owner callbackOwner, const std::string& name) {
  if (name.empty()) return Nothing<engine::Prefab>();
  return ClientEntry::DataLoader()->LoadData(
      std::move(callbackOwner), std::string(Const::Path::PrefabEntity::EnemyWeaponDataPath) + "/" + name);
}
void RejectWrongClass(Ref<EntityBase> entity, const std::type_info& wanted) {
  LogError("'" + entity->object().name + "' is no " + engine::ShortName(wanted));
  RemoveScenesEntity(entity);
}
void RemoveScenesEntity(Ref<EntityBase> entity) {
  if (entity) App::State<engine::Entities>().Hide(entity->id());
}
void ChangeLayer(Object& parent, int layer, int exceptLayer) {
  parent.EachBelow([&](const Object& o) {
    if (o.layer != exceptLayer) const_cast<Object&>(o).layer = layer;
    return true;
  });
}

}  // namespace Utils::Actor
