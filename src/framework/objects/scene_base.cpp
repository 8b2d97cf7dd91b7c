/*
 * Registers the shown scene as the current one, asks it for its initial child entities and reports
 * once when these have arrived. Add and LoadAlong raise a counter before they wait and leave it to
 * CountDown to lower it a step after the work ends. TellWhenLoaded reports when the counter is
 * zero; OnShow calls it too, so a scene that requests nothing reports at once.
 */
#include "framework/objects/scene_base.h"

#include "engine/core/scene.h"
#include "framework/art/art_scene.h"
#include "framework/loading/framework_loader.h"

namespace {

struct Current {
  Ref<SceneBase> scene;
};

}  // namespace

Ref<SceneBase> SceneBase::CurrentLogicScene() { return App::State<Current>().scene; }

void SceneBase::OnShow(const std::any& userData) {
  EntityBase::OnShow(userData);
  App::State<Current>().scene = this;
  ArtScene = App::State<engine::Scene>().FindFirst<::ArtScene>();
  // Requests must have raised the counter by the time this returns, or the check below reports
  // without them.
  OnLoadChildEntity(userData);
  TellWhenLoaded();
}
void SceneBase::OnHide(bool shutdown) {
  EntityBase::OnHide(shutdown);
  if (!shutdown) App::State<engine::Entities>().HideLoading();
}

Task<Ref<EntityBase>> SceneBase::AddEntity(std::string prefabEntityPath, std::any userData,
                                           Ref<EntityBase> parent, std::string groupName) {
  return Add(std::move(prefabEntityPath), std::move(userData), parent, std::move(groupName), nullptr);
}
Task<Ref<EntityBase>> SceneBase::Add(std::string path, std::any userData, Ref<EntityBase> parent,
                                     std::string groupName, const std::type_info* logic) {
  ++_loadChildEntityCount;
  auto entity = co_await ClientEntry::FrameworkLoader()->LoadEntity(
      path, userData, parent ? parent : Ref<EntityBase>(this), groupName, logic);
  Spawn(CountDown());
  co_return entity;
}
Task<> SceneBase::LoadAlong(Task<> work) {
  ++_loadChildEntityCount;
  // A failure must still reach CountDown, or the counter would stay above zero and the scene would
  // never report.
  try {
    co_await work;
  } catch (const std::exception& failure) {
    LogError(failure.what());  // the scene goes on without it
  }
  Spawn(CountDown());
}
// A step later: whoever awaited the entity has set it up by then, and may have asked for more.
Task<> SceneBase::CountDown() {
  co_await NextStep();
  --_loadChildEntityCount;
  TellWhenLoaded();
}
void SceneBase::TellWhenLoaded() {
  // Later loads bring the counter back to zero too; _isFirst keeps them from reporting again.
  if (_isFirst && ChildEntityIsLoaded()) {
    _isFirst = false;
    OnChildEntityLoaded();
  }
}
void SceneBase::PlayBgm(int32_t audioID) {
  StopBgm();
  music_ = Utils::Sound::PlaySound(audioID);
}
void SceneBase::StopBgm() { Utils::Sound::StopSound(music_); }
void SceneBase::RemoveEntity(int32_t entityId) { App::State<engine::Entities>().Hide(entityId); }
