#pragma once
// The logic of a scene, played over its scenery: battle, main scene, guild hall. It is an entity that shows
// others, and tells when all it began with are there.
#include "framework/objects/entity_base.h"
#include "framework/sound/logic_sound.h"

class ArtScene;

class SceneBase : public EntityBase {
 public:
  static Ref<SceneBase> CurrentLogicScene();  // the one shown last; may be empty

  // Shows an entity below the parent, or below the scene when that is gone. Empty when it cannot be shown.
  Task<Ref<EntityBase>> AddEntity(std::string prefabEntityPath, std::any userData = {},
                                  Ref<EntityBase> parent = {}, std::string groupName = "Default");
  void RemoveEntity(int32_t entityId);
  bool ChildEntityIsLoaded() const { return _loadChildEntityCount == 0; }

  virtual void OnLoadChildEntity(const std::any& /*userData*/) {}  // adds what the scene begins with
  virtual void OnChildEntityLoaded() {}  // once, when those are there and whoever awaited them has gone on

  void OnShow(const std::any& userData) override;
  void OnHide(bool shutdown) override;
  bool IsEnableUpdate1S() override { return true; }

  void PlayBgm(int32_t audioID);  // of the table Audio; one at a time
  void StopBgm();

  Ref<::ArtScene> ArtScene;  // the scenery; may be empty
  DESCRIBE()

 private:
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
