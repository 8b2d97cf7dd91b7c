#pragma once
// Bases of what is shown in the world by path: EntityBase for effects and whatever a scene consists of,
// LogicEntityBase for actors.
#include "engine/services/entities.h"
#include "framework/objects/ticking.h"
#include "framework/storage/data_changes.h"

class EntityBase : public engine::Entity, public Ticking {
 public:
  void OnShow(const std::any&) override { BeginTicks(object(), Polling::EveryFrame); }
  void OnHide(bool /*shutdown*/) override { EndTicks(); }
  DESCRIBE()
};

// An entity that is placed in a template instead of being shown by path.
class NodeEntity : public EntityBase {
 public:
  void OnCreate() override { OnInit({}); }
  DESCRIBE()
};

class LogicEntityBase : public EntityBase {
 public:
  // Unused: player data raise their own `Changed` instead.
  template <class T>
  void SetGlobalDataChangeCall(std::function<void()> call) {
    _globalDataChangeCalls.Add<T>(std::move(call));
  }
  void OnHide(bool shutdown) override {
    EntityBase::OnHide(shutdown);
    _globalDataChangeCalls.Clear();
  }
  DESCRIBE()

 private:
  DataChangeCalls _globalDataChangeCalls;
};
