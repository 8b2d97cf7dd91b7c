#pragma once
// Base of every object in a battle: actors, projectiles, effects, warnings. It adds to an entity what the
// BattleEntityPool needs. One life lasts from OnInitPool to OnReleasePool; LifeRefs, tasks, tweens and timers
// (SchedulerTrigger) of the object and of its children end with it.
//
// Kinds that return true from IsEnableUpdateEveryFrame get OnUpdateEveryFrame, after the battle's own update
// and in the order in which the objects were created, but not while they are parked.
#include <functional>

#include "battle/core/ticker.h"
#include "engine/physics/physics.h"
#include "framework/objects/entity_base.h"

class Enemy;
struct PoolShelf;

class ActorEntity : public LogicEntityBase {
 public:
  bool noPoolEntity = false;    // leaves the scene on release
  bool PoolHideEntity = false;  // parks by deactivating its object, not only its component and collider
  bool PoolReturnRoot = false;  // parks below the pool's object
  bool poolState = false;       // parked
  bool ActorSleep = false;      // too far from the camera to matter
  Ref<engine::CircleCollider> actorCollider;  // actors find theirs; other kinds may have none

  void OnShow(const std::any& userData) override;  // far outside the view, until its owner places it
  virtual void OnInitPool();                       // handed out, new or reused; overrides call the base
  virtual void OnReleasePool();                    // taken back; overrides call the base
  virtual engine::Collider* GetCollider2D() { return actorCollider.Get(); }
  virtual Enemy* AsEnemy() { return nullptr; }  // cheaper than a dynamic_cast

  // Of an actor, the position in its parent, whose space is the battlefield; else the world position.
  Vec2 WPosition() const { return isRealActor ? object().LocalPosition() : object().Position(); }
  void SetWPosition(Vec2 position);
  void SetVisible(bool isVisible) { object().SetActive(isVisible); }
  void ClearTweener() { ClearTween(); }  // kills what was given to AutoKillTweener

  // Flies to where an element of the interface is.
  void ToUINodeAnim(const Object* element, std::function<void()> onCallBack = {});

  DESCRIBE(noPoolEntity, PoolHideEntity, PoolReturnRoot)

 protected:
  void Update() override;
  bool isRealActor = false;

 private:
  friend class BattleEntityPool;
  PoolShelf* shelf_ = nullptr;  // where it parks; null unless the pool created it
  int ownerLayerMask = -1;      // its physics layer, once it has been parked
  bool updates_ = false;
  bool updates1S_ = false;
  Ticker second_{1, {.keep_rest = false}};
};

// Something that only stands on the battlefield.
class ModelEntity : public ActorEntity {
  DESCRIBE_MORE(ActorEntity)
};
