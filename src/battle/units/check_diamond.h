#pragma once
// The hero's pickup trigger: a circle whose radius follows his pickup range. Drops that enter it fly to it.
// Instance() is that of the first hero.
#include "engine/physics/physics.h"
#include "framework/singletons.h"

class Hero;

class CheckDiamond : public ISingletonMono<CheckDiamond> {
 public:
  Vec2 Position() const { return object().Position(); }
  DESCRIBE()

 private:
  void OnStart() override;
  void LateUpdate() override;
  void OnTriggerEnter(engine::Collider& other) override;

  Ref<Hero> hero;
  Ref<engine::CircleCollider> circle;
};
