#pragma once
// Base of a scene's logic (battle, main scene, guild hall), which runs on top of its art scene. It is an
// entity that loads child entities and reports when the initial ones have arrived.
#include "framework/objects/entity_base.h"
#include "framework/sound/logic_sound.h"

class ArtScene;

class SceneBase : public EntityBase {
 public:
  static Ref<SceneBase> CurrentLogicScene();  // the one shown last; may be null

  // Shows an entity below the parent, or below the scene if the parent is gone. Returns null on failure.
  Task<Ref<EntityBase>> AddEntity(std::string prefabEntityPath, std::any userData = {},
                                  Ref<EntityBase> parent = {}, std::string groupName = "Default");
  // The same with a class of the caller's choice on the root, whatever the template has there.
  template <class T>
  Task<Ref<EntityBase>> AddEntityLogic(std::string prefabEntityPath, std::any userData = {},
                                       Ref<EntityBase> parent = {}, std::string groupName = "Default") {
    return Add(std::move(prefabEntityPath), std::move(userData), parent, std::move(groupName), &typeid(T));
  }
  // Counts other work, such as an asset that an entity depends on, among what the scene waits for.
  Task<> LoadAlong(Task<> work);
  void RemoveEntity(int32_t entityId);
  bool ChildEntityIsLoaded() const { return _loadChildEntityCount == 0; }

  virtual void OnLoadChildEntity(const std::any& /*userData*/) {}  // requests the initial entities
  virtual void OnChildEntityLoaded() {}                            // once, after they have all arrived

  void OnShow(const std::any& userData) override;
  void OnHide(bool shutdown) override;
  bool IsEnableUpdate1S() override { return true; }

  void PlayBgm(int32_t audioID);  // of the table Audio; one at a time
  void StopBgm();

  Ref<::ArtScene> ArtScene;  // the scenery; may be null
  DESCRIBE()

 private:
  Task<Ref<EntityBase>> Add(std::string path, std::any userData, Ref<EntityBase> parent,
                            std::string groupName, const std::type_info* logic);
  Task<> CountDown();
  void TellWhenLoaded();
  SoundHandle music_;
  int32_t _loadChildEntityCount = 0;
  bool _isFirst = true;
};

// class Battle : public LogicSceneBase<Battle>, reached as Battle::Instance().
template <class T>
class LogicSceneBase : public SceneBase {
 public:
  static Ref<T> Instance() { return App::Running() ? App::State<Shown>().scene : Ref<T>(); }
  void OnShow(const std::any& userData) override {
    App::State<Shown>().scene = static_cast<T*>(this);
    SceneBase::OnShow(userData);
  }
  DESCRIBE()

 private:
  struct Shown {
    Ref<T> scene;
  };
};
