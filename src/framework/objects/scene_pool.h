#pragma once
// Unused: no template of the game has it, and no code calls it.
// One pool for a whole scene, keyed by template name, for objects that want hooks when taken and returned.
#include <deque>
#include <map>

#include "framework/objects/component_base.h"
#include "framework/singletons.h"

class PoolObj : public ComponentBase {
 public:
  virtual void OnInit() {}     // taken from the pool
  virtual void OnRelease() {}  // returned to it
  DESCRIBE()
};

class GameObjectPool : public ISingletonMono<GameObjectPool> {
 public:
  PoolObj& Get(const PoolObj& prefab, Vec2 worldPosition, Object* parent = nullptr);
  void Release(PoolObj& item);  // also cancels its timers, tasks and tweens
  DESCRIBE()

 private:
  std::map<std::string, std::deque<Ref<PoolObj>>> pool;
};

// Returns itself to the pool, or destroys itself, `time` seconds after it was taken.
class AutoDestory : public PoolObj {
 public:
  void OnInit() override;
  void CleanSelf();
  bool pool = false;
  float time = 1;
  DESCRIBE_MORE(PoolObj, pool, time)
};
