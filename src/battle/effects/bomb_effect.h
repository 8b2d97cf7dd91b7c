#pragma once
// The blast of a bomb: a circle that grows and damages every enemy that it reaches.
#include "battle/effects/effect.h"

class BombEffect : public Effect {
 public:
  float shakeAmplitude = 0;  // of the camera; 0: none
  float damageParam = 1;     // share of the hero's attack
  float MaxRadius = 1;
  float DestoryTime = 0.5f;  // seconds of growth
  Ref<engine::CircleCollider> circleCollider;
  Ref<Object> wave;  // art of diameter 1 that grows with the circle; optional

  void InitBomb(Vec2 pos);
  void SubTriggerEnter2D(engine::Collider& collision) override;
  DESCRIBE_MORE(Effect, shakeAmplitude, damageParam, MaxRadius, DestoryTime, circleCollider, wave)

 private:
  void SetRadius(float radius);
  int32_t damage = 0;
};
