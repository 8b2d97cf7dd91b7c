#pragma once
// A short sparkle wherever a finger touches the screen.
#include <deque>

#include "framework/objects/game_object_pool.h"

class TabFx : public Component {
 public:
  Ref<Object> fxSample;  // hidden; it plays its animation "animation"
  float fxLifeTime = 1;  // real seconds
  Ref<Object> fxContainer;
  DESCRIBE(fxSample, fxLifeTime, fxContainer)

 private:
  void OnStart() override;
  void Update() override;
  void Play(Vec2 at);

  struct Shown {
    Ref<Object> effect;
    double since;
  };
  std::deque<Shown> activatedFXList_;  // the oldest first
  Own<GameObjectPoolComponent::Pool> pool_;
};
