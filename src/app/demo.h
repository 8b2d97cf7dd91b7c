#pragma once
// The first screen until the game has phases of its own: things that bump into one another, a button that
// adds one, and texts in all scripts.
#include "engine/assets/template.h"
#include "engine/physics/physics.h"
#include "engine/ui/graphic.h"

class Demo : public engine::Component {
 public:
  engine::Prefab arena, thing;  // in the world
  engine::Ref<engine::Label> count;
  int things = 14;
  StringList pictures;
  void Toss();

 private:
  void OnCreate() override;
  void Update() override;
  engine::Ref<engine::Object> field_;
  DESCRIBE(arena, thing, count, things, pictures)
  ACTIONS(Toss)
};

// Flies on after every bump, away from what it met, and flashes.
class Bouncer : public engine::Component {
 public:
  float speed = 2.5f;

 private:
  void OnCreate() override;
  void Update() override;
  void OnCollisionEnter(engine::Collider& other) override;
  DESCRIBE(speed)
};
