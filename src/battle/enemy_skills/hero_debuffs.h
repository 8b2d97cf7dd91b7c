#pragma once
// The enemy skills that hinder the heroes themselves, and the web that carries their buff over the wall.
#include "battle/enemy_skills/enemy_base_weapon.h"
#include "battle/projectiles/damage_custom.h"

class Hero;

struct EnemyImposeHeroBuffData : EnemyWeaponData {
  int32_t Probability = 0;  // percent of launches that have an effect
  int32_t BuffID = 0;
  bool IsAllHero = false;  // otherwise a random one
  DESCRIBE_MORE(EnemyWeaponData, Probability, BuffID, IsAllHero)
};

// Puts a buff on heroes: at once, or by a web if its row has a WeaponRes.
class EnemyImposeHeroBuffWeapon : public EnemySkill<EnemyImposeHeroBuffData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::EnemyImposeHeroBuff; }

 private:
  void OnData() override;
  void OnWrongData() override { ReportWrongData("EnemyImposeHeroBuffData"); }
  void Shoot(float skillTime) override;
  void PlayEnemyEffect(Hero* hero);

  int32_t BuffID = 0;  // the asset's, unless a guild boss's effect names another
  DESCRIBE_MORE(EnemySkill<EnemyImposeHeroBuffData>)
};

struct EnemyCobwebData : EnemyWeaponData {
  int32_t CobwebBuffID = 2487;
  DESCRIBE_MORE(EnemyWeaponData, CobwebBuffID)
};

// Winds up and throws a web at a random hero.
class EnemyCobwebWeapon : public EnemySkill<EnemyCobwebData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::EnemyRateGetSkill; }

 private:
  void Shoot(float skillTime) override;
  DESCRIBE_MORE(EnemySkill<EnemyCobwebData>)
};

// It flies straight, does no damage, and gives its buff when it is level with its hero.
class CobwebEffect : public DamageCustom {
 public:
  static void Throw(BaseWeapon& weapon, int32_t buff, Hero& hero);  // from the weapon's owner

 private:
  void InitData(BaseWeapon& weapon, int32_t buff, Hero* target);
  void CustomUpdate(float seconds) override;

  Ref<Hero> hero;
  Vec2 Dir;
  int32_t BuffID = 0;
  DESCRIBE_MORE(DamageCustom)
};
