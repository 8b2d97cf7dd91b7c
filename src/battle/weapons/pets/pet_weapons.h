#pragma once
// The weapons of pets. They hurt nobody: each does the pet's hero a favour whenever its cooldown has run and
// an enemy is in range.
#include "battle/weapons/hero_weapon.h"

class Hero;

class PetBaseWeapon : public HeroWeapon<BaseWeaponScriptableData> {
 public:
  std::string UseEffect;  // played at every launch

  // The cooldown and range modifiers of weapons count for heroes only.
  PetBaseWeapon() { PassiveAddition = false; }
  WeaponType GetWeaponType() const override { return WeaponType::Pet; }
  Hero* hero() const;  // null without a pet or its hero

 protected:
  void Emitter() final;
  virtual void Serve(Hero& hero) = 0;  // a launch for a living hero
  DESCRIBE_MORE(HeroWeapon<BaseWeaponScriptableData>, UseEffect)
};

// Digs up gold: the level's damage factor times the hourly patrol income.
class FuncCreateGold : public PetBaseWeapon {
 public:
  float Eff_CD = 1, Eff_ParamUp = 1.5f;
  int32_t GoldValue = 0;

 protected:
  void OnShown(const Shown&) override;
  void Serve(Hero& hero) override;
  void SpecialEffect1() override { cooldownModify = Eff_CD; }
  void SpecialEffect2() override { damageModify = Eff_ParamUp; }
  DESCRIBE_MORE(PetBaseWeapon, Eff_CD, Eff_ParamUp)
};

// Makes the hero invincible and faster for its duration.
class FuncInvincible : public PetBaseWeapon {
 public:
  float Eff_SpdUp = 1.1f, Eff_Time = 2;
  std::string GodEffectRes;  // shown on him meanwhile

 protected:
  void Serve(Hero& hero) override;
  void SpecialEffect1() override { speedModify = Eff_SpdUp; }
  void SpecialEffect2() override { effectExistTime = Eff_Time; }
  DESCRIBE_MORE(PetBaseWeapon, Eff_SpdUp, Eff_Time, GodEffectRes)
};

// Sends the drops around the pet to the hero.
class FuncPickExp : public PetBaseWeapon {
 public:
  float Eff_CD = 1, Eff_Range = 1.5f;

 protected:
  void Serve(Hero& hero) override;
  void SpecialEffect1() override { cooldownModify = Eff_CD; }
  void SpecialEffect2() override { Effect_rangeModify = Eff_Range; }
  DESCRIBE_MORE(PetBaseWeapon, Eff_CD, Eff_Range)
};
