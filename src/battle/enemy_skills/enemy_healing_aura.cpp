/*
 * One skill with two ways of working, chosen by BuffID. Without a buff, a firing emits an aura
 * that heals on its own ticker until its duration is over. With a buff, no aura is made: the
 * skill's update fires at each pulse, and a firing either gives the buff to the enemies in a
 * circle or only plays the effect.
 */
#include "battle/enemy_skills/enemy_healing_aura.h"

#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/enemies/enemy.h"
#include "framework/constants.h"

REGISTER(EnemyHealingAuraData);
REGISTER(EnemyHealingAuraWeapon);
REGISTER(EnemyHealingAura);

void EnemyHealingAuraWeapon::CustomUpdate() {
  EnemyBaseWeapon::CustomUpdate();
  // Without a positive Interval there are no pulses. These firings come on top of those of the
  // base update.
  if (data && data->BuffID > 0 && data->Interval > 0 && pulse_.Tick(Now().step)) Shoot(Now().step);
}

void EnemyHealingAuraWeapon::Shoot(float skillTime) {
  if (!CanEmitter()) return;
  if (data->BuffID > 0) return ResName().empty() ? ImposeBuff() : PlayEffectHere(ResName());
  SyncDamage();
  EnemyBaseWeapon::Shoot(skillTime);
  if (ResName().empty()) return;
  Emit<EnemyHealingAura>(ResName(), Position(),
                         [this](auto& aura) { aura.InitData(*this, data->Interval, data->treatmentRate); });
}

void EnemyHealingAuraWeapon::ImposeBuff() {
  // HpRange is a diameter, so a value of 6 reaches 3 from the centre.
  for (IAtkable* target : Hits::InCircle(Position(), data->HpRange / 2, Const::Layer::EnemyLayerMask))
    target->AddBuffCustom(data->BuffID, this);
}

void EnemyHealingAura::InitData(BaseWeapon& weapon, float intervalTime, float rate) {
  Begin(weapon);
  interval = {intervalTime};
  treatmentRate = rate;
}

void EnemyHealingAura::CustomUpdate(float seconds) {
  duration -= seconds;
  if (duration < 0) return Finish();
  if (parent && owner && owner->Alive()) object().SetPosition(owner->object().Position());
  if (interval.Tick(seconds)) Treatment();
}

void EnemyHealingAura::Treatment() {
  for (IAtkable* target : Around(Position(), range)) {
    Enemy* patient = target->AsEnemy();
    // The share is of what is left, not of the maximum, and fractions are dropped: a rate of 0.5
    // heals 4 at 9 hit points and nothing at 1.
    if (patient && patient->Alive() && patient->Hp < patient->MaxHp())
      patient->RecoveryHp(Trunc(treatmentRate * float(patient->Hp)));
  }
}
