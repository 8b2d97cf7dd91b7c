#pragma once
// What the slime weapon puts on the field.
#include "battle/projectiles/damage_collision.h"
#include "battle/projectiles/damage_custom.h"

class RotationObject;
class SlimerWeapon;

// A slime. It hops straight on, hurts at every landing and bursts after the last.
class SlimerEffect : public DamageCustom {
 public:
  float waitTime = 0.2f;  // seconds between two hops
  float jumpHeight = 0.5f;
  float JumpAnimTime = 1;  // the length of JumpAnim, which is fitted to a hop
  std::string JumpAnim = "tiao", IdleAnim = "daiji";
  std::string DestroyEffect;
  Ref<Object> ArtRoot;  // mirrored when it hops to the left

  void InitData(SlimerWeapon& sent_by, Vec2 direction);

 private:
  Task<> Hop(Vec2 hop, int32_t hops);
  void Animate(const std::string& name, bool loop, float speed);
  void Burst();

  Ref<SlimerWeapon> weapon;
  DESCRIBE_MORE(DamageCustom, waitTime, jumpHeight, JumpAnimTime, JumpAnim, IdleAnim, DestroyEffect, ArtRoot)
};

// A drop of a burst slime. It is flung up and falls back.
class SlimerThrow : public DamageCollision {
 public:
  float G = 24;
  float rotspd = 400;  // degrees a second
  Ref<RotationObject> rotaionCtrl;

  void InitData(SlimerWeapon& thrown_by, Vec2 velocity);  // the weapon's speed is a factor on it

 protected:
  void CustomUpdate(float seconds) override;

 private:
  Vec2 _localDirection;
  DESCRIBE_MORE(DamageCollision, G, rotspd, rotaionCtrl)
};
