#pragma once
// What moves in the guild hall besides the heroes: the three effects of a flower, and the chest.
#include "framework/objects/component_base.h"

// The flower on its way to a member.
class FlowerFlyEffect : public GameComponent {
 public:
  Task<> FlyTo(Ref<Object> target);  // chases the target until it is close

  float speed = 10;  // units a second
  DESCRIBE(speed)
};

// Sticks to the member whom the flower has reached, for a moment.
class FlowerReachEffect : public GameComponent {
 public:
  Ref<Object> target;
  float destoryTime = 1;  // seconds
  DESCRIBE(destoryTime)

 private:
  void CpnStart() override;
  void LateUpdate() override;
};

// Rises above that member afterwards.
class FlowerPopEffect : public GameComponent {
 public:
  Ref<Object> target;
  Ref<Object> effetRoot;  // the part that rises
  DESCRIBE(effetRoot)

 private:
  void CpnStart() override;
  void LateUpdate() override;
};

// Lies on the floor until the player's hero comes close. Then it bounces away, flies to him and is claimed.
class GuildSceneBox : public GameComponent {
 public:
  void SetPosition(Vec2 position);  // and shows it

  float moveOutTime = 0.5f;   // seconds
  float moveBackSpd = 0.35f;  // units a frame
  DESCRIBE(moveOutTime, moveBackSpd)

 private:
  void Update() override;
  void Pick(const Object& hero);
  void GoHerAnimtion(const Object& hero);
  void PickEvent();

  bool isPick = false, GoHero = false;
};
