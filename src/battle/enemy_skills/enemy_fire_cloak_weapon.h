#pragma once
// The enemy skill that sets the ground around the enemy on fire. Unlike the others it launches as a hero's
// weapon does, as soon as any enemy is within its range, and it neither holds nor animates its owner.
#include "battle/enemy_skills/enemy_base_weapon.h"

struct EnemyFireCloakData : EnemyWeaponData {
  float Interval = 0.1f;  // seconds between two burns
  DESCRIBE_MORE(EnemyWeaponData, Interval)
};

class EnemyFireCloakWeapon : public EnemySkill<EnemyFireCloakData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::EnemyFireCloak; }
  bool CanLaunch() override { return BaseWeapon::CanLaunch(); }

 protected:
  void Emitter() override;
  DESCRIBE_MORE(EnemySkill<EnemyFireCloakData>)
};
