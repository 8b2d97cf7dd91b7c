#pragma once
// Shows heroes, enemies, walls, effects by the names that tables give them, in the current scene.
#include "engine/assets/template.h"
#include "framework/objects/scene_base.h"
#include "framework/paths.h"

class ActorEntity;

namespace Utils::Actor {

// Returns the entity, under a unique name. Null when there is no name, the template cannot be shown, or the
// parent has been destroyed meanwhile.
Task<Ref<EntityBase>> LoadPerfab(std::string url, EntityBase* parent = nullptr);
// The same with a class of the caller's choice on the root. A scene must be shown.
template <class T>
Task<Ref<EntityBase>> LoadPerfabLogic(std::string url, std::string group = "Default") {
  auto entity = co_await SceneBase::CurrentLogicScene()->AddEntityLogic<T>(url, {}, {}, group);
  if (!entity) co_return {};
  std::string& name = entity->object().name;
  name = name.substr(0, name.find('_')) + "_" + std::to_string(entity->id());
  co_return entity;
}

void RejectWrongClass(Ref<EntityBase> entity, const std::type_info& wanted);  // logs it and removes it

template <class T>
Task<Ref<T>> LoadNamed(std::string_view folder, const std::string& name, EntityBase* parent) {
  const auto as = [](Task<Ref<EntityBase>> load) -> Task<Ref<T>> {
    auto entity = co_await load;
    T* wanted = dynamic_cast<T*>(entity.Get());
    if (entity && !wanted) RejectWrongClass(entity, typeid(T));
    co_return wanted;
  };
  return as(LoadPerfab(name.empty() ? "" : std::string(folder) + "/" + name, parent));
}

#define LOADER(Load, folder)                                                        \
  template <class T = ActorEntity>                                                  \
  Task<Ref<T>> Load(const std::string& _perfabName, EntityBase* parent = nullptr) { \
    return LoadNamed<T>(Const::Path::PrefabEntity::folder, _perfabName, parent);    \
  }
LOADER(LoadHero, HeroEntityPath)
LOADER(LoadPet, PetEntityPath)
LOADER(LoadEnemy, EnemyEntityPath)
LOADER(LoadFence, FenceEntityPath)
LOADER(LoadWeaponEffect, WeaponEffectEntityPath)
LOADER(LoadBuffEffect, BuffEffectEntityPath)
LOADER(LoadEffect, EffectEntityPath)
LOADER(LoadSummonEntity, SummonEntityPath)
LOADER(LoadLevelEvent, LevelEventEntityPath)
LOADER(LoadParkourEvent, ParkourEventEntityPath)
#undef LOADER

// The data asset of an enemy's weapon; null when there is none.
Task<engine::Prefab> LoadEnemyWeaponDataASync(Owner callbackOwner, const std::string& name);

void RemoveScenesEntity(Ref<EntityBase> entity);  // null is ignored
// Moves a tree to a layer, but for objects in exceptLayer.
void ChangeLayer(Object& parent, int layer, int exceptLayer = -1);

}  // namespace Utils::Actor
