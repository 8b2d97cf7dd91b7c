#pragma once
// The enemy skill that leaps out of sight. A warning circle slides from the take-off towards the hero, and
// the enemy drops onto it. Nothing can touch the enemy until it has landed.
#include "battle/enemy_skills/enemy_base_weapon.h"

struct EnemyJumpData : EnemyWeaponData {
  float JumpHeight = 10;
  float JumpTime = 1;  // seconds of the rise, and of the fall
  DESCRIBE_MORE(EnemyWeaponData, JumpHeight, JumpTime)
};

class EnemyJumpWeapon : public EnemySkill<EnemyJumpData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::EnemyJump; }
  float useDurationTime() const override { return UseTime; }
  bool IsTimeStop() const override;

 protected:
  void Emitter() override;
  void CustomUpdate() override;
  void OnInterrupted() override;

 private:
  // Hidden waits for the warning circle. Without one the enemy is forced back after a while.
  enum class Phase { Ground, Rising, Hidden, Following, Falling };

  void Enter(Phase phase);
  void SetHeight(float share);
  void Vanish();
  void Follow(float seconds);
  void FallEvent();

  Phase phase_ = Phase::Ground;
  float elapsed_ = 0;  // in this phase
  Vec2 spot_;          // on the ground below the enemy
  LifeRef<ActorEntity> curWarning;
  DESCRIBE_MORE(EnemySkill<EnemyJumpData>)
};
