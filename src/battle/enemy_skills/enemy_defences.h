#pragma once
// The skills with which an enemy protects itself. The enemy asks them before it takes a hit or a buff.
#include "battle/enemy_skills/enemy_base_weapon.h"

struct EnemyMissAttackData : EnemyWeaponData {
  int32_t Probability = 0;  // percent
  IntList MissAttribute;    // damage types that it dodges; 0 stands for all
  IntList MissBuffs;        // besides all negative ones
  bool IsShowMiss = false;
  DESCRIBE_MORE(EnemyWeaponData, Probability, MissAttribute, MissBuffs, IsShowMiss)
};

// Dodges hits and unwanted buffs by chance. It never casts.
class EnemyMissAttackWeapon : public EnemySkill<EnemyMissAttackData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::EnemyMiss; }
  bool IsCanMissAttack(const BaseWeapon& weapon) override;
  bool IsCanMissBuff(int32_t buffId) override;

 private:
  bool WantsToCast() override { return false; }
  bool ShowMissEntity(bool missed) const;  // returns `missed`
  DESCRIBE_MORE(EnemySkill<EnemyMissAttackData>)
};

struct EnemyShieldData : EnemyWeaponData {
  int32_t Probability = 0;   // percent of launches that cast
  int32_t ShieldBuffId = 0;  // given at each cast
  std::string ShieldEffect = "Shield_effect";
  int32_t OffsetDmgCount = 0;  // hits that a cast absorbs
  // For so many seconds it refuses, by this chance in percent, all negative buffs and these.
  float ShieldDuration = 0;
  int32_t ImmunoNegativeProbability = 0;
  IntList ImmunoNegativeBuffs;
  DESCRIBE_MORE(EnemyWeaponData, Probability, ShieldBuffId, ShieldEffect, OffsetDmgCount, ShieldDuration,
                ImmunoNegativeProbability, ImmunoNegativeBuffs)
};

// Casts a shield that absorbs hits; each cast adds to it. A guild boss may be faster behind it and dizzy when
// it breaks.
class EnemyShieldWeapon : public EnemySkill<EnemyShieldData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::EnemyShield; }
  bool IsCanImmunoNegativeBuff(int32_t buffId) override;

 private:
  void OnData() override;
  bool WantsToCast() override { return Rolls(data->Probability); }
  void Shoot(float skillTime) override;
  void CustomUpdate() override;

  float _ShieldDuration = 0;  // seconds left
  int32_t SpeedUpBuffID = 0;
  IntList DizzyBuffID;
  bool IsHaveShield = false;
  DESCRIBE_MORE(EnemySkill<EnemyShieldData>)
  LASTS_MORE(EnemyBaseWeapon, _ShieldDuration)
};

struct EnemyLossHpRateData : EnemyWeaponData {
  int32_t ActorLossHpPercentage = 20;
  int32_t BuffID = 0;
  int32_t ShieldAmount = 1;
  std::string ShieldResName;  // empty: the standard effect
  DESCRIBE_MORE(EnemyWeaponData, ActorLossHpPercentage, BuffID, ShieldAmount, ShieldResName)
};

// Each time the enemy has lost a share of its hit points it gets a buff, and a shield when that has run out.
class EnemyLossHpRateWeapon : public EnemySkill<EnemyLossHpRateData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::EnemyWallHpRateDmg; }

 private:
  bool WantsToCast() override { return false; }
  void CustomUpdate() override;
  void GiveBuff();

  std::optional<double> watchFrom_;  // game time from which it waits for the buff's end
  DESCRIBE_MORE(EnemySkill<EnemyLossHpRateData>)
};

struct EnemyInterceptBallisticData : EnemyWeaponData {
  int32_t Probability = 0;  // percent
  DESCRIBE_MORE(EnemyWeaponData, Probability)
};

// Catches a hero's projectile by chance; from then on none passes through the enemy. It never casts.
class EnemyInterceptBallisticWeapon : public EnemySkill<EnemyInterceptBallisticData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::EnemyIntercept; }
  bool IsCanInterceptBallistic() override;

 private:
  void OnData() override;
  bool WantsToCast() override { return false; }

  int32_t shieldProba = 0, shieldAmount = 0;  // a guild boss may gain a shield with each catch
  DESCRIBE_MORE(EnemySkill<EnemyInterceptBallisticData>)
};

struct EnemyDiffuseDmgData : EnemyWeaponData {
  int32_t Probability = 0;   // percent of hits that are spread
  float DiffuseDmgRate = 0;  // share of the weapon's damage that each neighbour takes
  int32_t DiffuseAmountMax = 0;
  float DiffuseRange = 0;  // radius
  DESCRIBE_MORE(EnemyWeaponData, Probability, DiffuseDmgRate, DiffuseAmountMax, DiffuseRange)
};

// Passes a part of a hit on to the enemies around. It never casts.
class EnemyDiffuseDmgWeapon : public EnemySkill<EnemyDiffuseDmgData> {
 public:
  WeaponType GetWeaponType() const override { return WeaponType::EnemyDiffuseDmg; }
  bool IsCanDiffuseDmg() override;
  void DiffuseDmgRangeEnemy(ActorBase* attacker, BaseWeapon& weapon) override;

 private:
  void OnWrongData() override { ReportWrongData("EnemyDiffuseDmgData"); }
  bool WantsToCast() override { return false; }
  DESCRIBE_MORE(EnemySkill<EnemyDiffuseDmgData>)
};
