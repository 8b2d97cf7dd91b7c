#pragma once
// The two ways in which a hero walks: steered by the move stick, or strolling by himself in the guild hall.
#include "framework/objects/component_base.h"

class Hero;

// Holds the hero still in every physics step. A mode with steering calls one of the two steps after that.
class HeroMove : public Component {
 public:
  bool steered = false;  // in the guild hall: he follows the stick
  void UpdateGuildModel();
  void UpdateBattleModel();
  DESCRIBE()

 private:
  void PhysicsStep() override;
};

// Walks to a random node of a path, waits a few seconds, and picks the next.
class HeroAutoMove : public GameComponent {
 public:
  Vec2 waitTime{2, 5};  // shortest and longest wait, in seconds
  bool Stop = false;

  void InitPath(Hero& walker, std::vector<Ref<Object>> nodes);  // he begins at one of them
  Ref<Object> GetRandomNode();                                  // and makes it the next one
  DESCRIBE(waitTime)

 private:
  enum class ActionType { Think, Idle, Move };
  void Update() override;
  void WalkToNode();

  Ref<Hero> hero;
  std::vector<Ref<Object>> PathNode;
  Ref<Object> NextNode;
  ActionType action = ActionType::Think;
  Vec2 moveDir;
  float wTime = 0;  // seconds left to wait
};
