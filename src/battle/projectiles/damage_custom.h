#pragma once
// Entities that hurt everybody within a circle.
#include "battle/projectiles/base_weapon_entity.h"

class DamageCustom : public BaseWeaponEntity {
 public:
  bool enemiesDmgTime = false;  // CastDamage() spares a victim for `damageInterval` after each hit
  float damageInterval = 0.5f;

  // A damage of 0 stands for the entity's own.
  void CastDamage(int32_t dmg = 0);                  // within its range
  void CastDamageOnce(float size, int32_t dmg = 0);  // spares nobody
  void OnInitPool() override;

 protected:
  virtual void ProcessActor(IAtkable& /*victim*/) {}  // after each hit

 private:
  struct LastHit {
    LifeRef<IAtkable> victim;
    double time = 0;
  };
  bool Spares(IAtkable& victim);

  std::vector<LastHit> _enemies;
  DESCRIBE_MORE(BaseWeaponEntity, enemiesDmgTime, damageInterval)
};

// Calls CastDamage() at an interval, late in the frame. Its kind decides when it ends.
class DamageArea : public DamageCustom {
 public:
  void InitArea(float size, float interval);  // after Begin()

 protected:
  void LateStep(float seconds) override;

 private:
  Ticker pulse_{0.1f};
  DESCRIBE_MORE(DamageCustom)
};

// A patch of ground that burns at an interval for a while: oil, fire, charged earth.
class Patch : public DamageCustom {
 public:
  float ExistTime = 3;  // seconds
  float DmgRange = 3;   // diameter; it is scaled to it
  float IntervalDmgTime = 0.25f;
  bool pushes = true;  // its hits knock back like the weapon's own

  // Burns for `seconds` and gives `buff` with every hit, if that is above 0.
  void Lay(BaseWeapon& weapon, int32_t dmg, float seconds, int32_t buff = 0);

 protected:
  void CustomUpdate(float seconds) override;
  void AfterHit(IAtkable& victim, int32_t dmg) override;

 private:
  Ticker pulse_;
  float age_ = 0;
  int32_t buff_ = 0;
  DESCRIBE_MORE(DamageCustom, ExistTime, DmgRange, IntervalDmgTime, pushes)
};
