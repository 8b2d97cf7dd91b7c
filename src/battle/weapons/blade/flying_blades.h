#pragma once
// The arcane blade and the drone that throws it. Knives are plain Darts.
#include "battle/projectiles/dart.h"

class AoShuFeiJianWeapon;

struct BladeThrow {
  Vec2 direction;
  int32_t damage = 0;              // 0: the weapon's
  int32_t splinters = 0;           // at its first hit
  int32_t explosion = 0;           // damage of the explosion at every hit; 0: none
  LifeRef<IAtkable> ignored = {};  // it never hits this one
};

class AoShuFeiDan : public Dart {
 public:
  void Init(AoShuFeiJianWeapon& thrown_by, const BladeThrow& blade);

 protected:
  void HitEvent(IAtkable& victim) override;

 private:
  Ref<AoShuFeiJianWeapon> weapon;
  BladeThrow throw_;
  DESCRIBE_MORE(Dart)
};

// Rises from the hero, patrols between the edges of the field, and stands still while it attacks.
class AoShuFeiDanUAV : public ActorEntity {
 public:
  Vec2 move_speed;
  float y_limit = 0;         // it rises to this height
  float delayShootTime = 0;  // seconds from Shoot() to its attack animation
  std::string atk_anim_name = "atk", idle_anim_name = "idle";

  void Init();
  void Shoot() { Spawn(Attack()); }

 private:
  void PhysicsStep() override;
  Task<> Attack();

  Ref<engine::Animated> skeletonAnimation;
  int32_t attacks_ = 0;  // under way
  float dir = 1;         // 1: to the right
  DESCRIBE_MORE(ActorEntity, move_speed, y_limit, delayShootTime, atk_anim_name, idle_anim_name)
};
