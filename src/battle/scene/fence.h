#pragma once
// The fence around a boss fight. It is announced for a few seconds before it rises, hurts the hero who leans
// on it, and offers the points that a wandering boss walks to. BossFence puts it up and takes it down.
#include "battle/core/actor_entity.h"
#include "engine/assets/template.h"
#include "framework/objects/component_base.h"

// Its children are the points.
class EnemyMovePoint : public GameComponent {
 public:
  std::vector<Vec2> Points() const;  // in the world
  DESCRIBE()
};

class Fence : public ActorEntity {
 public:
  Ref<Object> WarningObj;  // shown until it rises
  Ref<Object> root;        // the pieces
  engine::Prefab perfab;   // the piece of which CreateCircular lays `count` out on a circle
  float radius = 0;
  int32_t count = 0;
  int32_t Dmg = 1;  // percent of the hero's maximum hit points
  float DmgInterval = 0.1f;

  std::vector<Vec2> MovePoints() const;
  void CreateCircular();
  void OnShow(const std::any& userData) override;
  DESCRIBE_MORE(ActorEntity, WarningObj, root, perfab, radius, count, Dmg, DmgInterval)

 private:
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  void OnCollisionStay(engine::Collider& other) override;
  void Raise(bool raised);

  std::optional<double> hurtTime;
};
