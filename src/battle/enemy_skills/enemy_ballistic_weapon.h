#pragma once
// The enemy skill that fires projectiles in patterns: fans, streams, arrow-shaped rows, random sprays and
// homing shots. Other skills and ending projectiles fire their follow-up patterns through it.
#include "battle/enemy_skills/enemy_base_weapon.h"

class EnemyBallisticWeapon : public EnemySkill<EnemyBallisticData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::EnemyBallistic; }
  // Starts a pattern that aims from a point. With `manual` its projectiles also start there; otherwise they
  // start at the weapon, wherever that is by then. The waits are always those of the weapon's own asset.
  void ManualEmitter(Vec2 position, const BallisticPattern& pattern, bool manual);

  // A follow-up pattern has numbers of its own.
  int32_t GetCustomDamage(const BaseWeaponScriptableData& pattern) const override;
  float GetCustomRange(const BaseWeaponScriptableData& pattern) const override { return pattern.Range[0]; }
  float GetCustomSpeed(const BaseWeaponScriptableData& pattern) const override { return pattern.Speed[0]; }

 protected:
  void OnData() override;
  void Emitter() override;
  void Shoot(float skillTime) override;

 private:
  using Start = std::optional<Vec2>;  // none: at the weapon

  void NormalShoot(const BallisticPattern& pattern, Vec2 aim, Start start);
  Task<> StreamShoot(BallisticPattern pattern, Vec2 aim, Start start, float spread);
  Task<> RuleShoot(BallisticPattern pattern, Vec2 aim, Vec2 start);
  Task<> ShootRule(BallisticPattern pattern, Vec2 line, Vec2 start);
  void CreatBullet(const BallisticPattern& pattern, Vec2 direction, Start start);
  DESCRIBE_MORE(EnemySkill<EnemyBallisticData>)
};
