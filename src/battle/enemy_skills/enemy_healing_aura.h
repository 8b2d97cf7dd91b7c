#pragma once
// The enemy skill that looks after the enemies around: with an aura that heals them, or, if its asset names a
// buff, by giving them that buff at a steady pulse.
#include "battle/enemy_skills/enemy_base_weapon.h"
#include "battle/projectiles/damage_custom.h"

struct EnemyHealingAuraData : EnemyWeaponData {
  float Interval = 0;       // seconds between two heals or pulses
  float treatmentRate = 0;  // share of an enemy's current hit points
  int32_t BuffID = 0;       // a row with a WeaponRes then only shows that effect and gives no buff
  float HpRange = 0;        // diameter of a pulse
  DESCRIBE_MORE(EnemyWeaponData, Interval, treatmentRate, BuffID, HpRange)
};

class EnemyHealingAuraWeapon : public EnemySkill<EnemyHealingAuraData> {
  void OnData() override { pulse_ = {data->Interval, {.keep_rest = false}}; }
  void Shoot(float skillTime) override;
  void CustomUpdate() override;
  void ImposeBuff();

  Ticker pulse_;
  DESCRIBE_MORE(EnemySkill<EnemyHealingAuraData>)
};

// It follows its owner while he lives, and then lasts out its time where he fell.
class EnemyHealingAura : public DamageCustom {
 public:
  void InitData(BaseWeapon& weapon, float intervalTime, float rate);

 private:
  void CustomUpdate(float seconds) override;
  void Treatment();

  Ticker interval;
  float treatmentRate = 0;
  DESCRIBE_MORE(DamageCustom)
};
