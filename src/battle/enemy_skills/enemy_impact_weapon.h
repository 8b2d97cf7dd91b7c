#pragma once
// The enemy skill that charges at the hero along a marked lane. On the way it may shoot and drop traps. A
// charge that a fence stops may be followed by another; one that runs its full length is the last.
#include "battle/core/ticker.h"
#include "battle/enemy_skills/enemy_base_weapon.h"

struct EnemyImpactData : EnemyWeaponData {
  Vec2 TargetRandomAngle;         // each charge is turned by between x and y degrees
  int32_t ImpactCount = 1;        // most charges of one launch
  float ImpactCountInterval = 0;  // seconds between a blocked charge and the next
  float ImpactSpeed = 1;
  float ImpactDistance = 0;
  float BallisticDataIntarvalTime = 0;  // seconds between two `triggerData` patterns on the way; 0: none
  float EffectIntarvalTime = 0;         // the same for `EffectRes` traps
  std::string HoldEffect;               // on the enemy during the warning
  std::string ImpactEffect;             // on the enemy during a charge
  BallisticPattern HitFenceSkillData;   // fired where a charge is blocked
  DESCRIBE_MORE(EnemyWeaponData, TargetRandomAngle, ImpactCount, ImpactCountInterval, ImpactSpeed,
                ImpactDistance, BallisticDataIntarvalTime, EffectIntarvalTime, HoldEffect, ImpactEffect,
                HitFenceSkillData)
};

class EnemyImpactWeapon : public EnemySkill<EnemyImpactData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::EnemyImpact; }
  float useDurationTime() const override { return UseTime; }

 protected:
  void Emitter() override;
  void CustomUpdate() override;

 private:
  enum class ImpactState { Ready, Impact, Wait };

  void Warn();
  void StartImpact();
  void Charge(float seconds);
  void ImpactOver();
  void Wear(std::string_view effect);

  ImpactState curState = ImpactState::Ready;
  std::optional<Vec2> lockedPoint;
  Vec2 impactDir;
  float impactDis = 0;  // left in this charge
  int32_t CurImpactCount = 0;
  Ticker ballisticTime, effectTime, impactWaitTime;
  DESCRIBE_MORE(EnemySkill<EnemyImpactData>)
};
