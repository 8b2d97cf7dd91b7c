/*
 * Times the impact of two kinds of bolt and deals their damage. The main bolt waits in a
 * coroutine, strikes, splashes and may explode, then tells its weapon, which decides what follows.
 * The follow-up bolt counts down in its update and reports nothing back.
 */
#include "battle/weapons/lightning/thunder_strike.h"

#include "battle/actors/atkable.h"
#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/projectiles/motion.h"
#include "battle/scene/targets.h"
#include "battle/weapons/lightning/thunder_strike_weapon.h"

REGISTER(ThunderStrike);
REGISTER(ThunderStrikeSingle);

void ThunderStrike::InitData(ThunderStrikeWeapon& called_by, LifeRef<IAtkable> target) {
  weapon = called_by;
  Begin(called_by);
  Spawn(Fall(target));
}

Task<> ThunderStrike::Fall(LifeRef<IAtkable> target) {
  co_await Wait(dmg_delay);
  // With ThunderStrikeMainDmgParam at 0.5 and a damage of 100 the target takes 150; the splash
  // still starts from 100.
  if (target) Strike(*target, MulCeil(1 + weapon->ThunderStrikeMainDmgParam, damage));
  // Tested again, as the strike may have finished the target.
  if (target) Afflict(*target, weapon->DeafultDizzyBuffId, weapon.Get());
  Splash(target.Get());
  if (weapon->ThunderStrikeExplode) Explode();
  // A target that vanished during the fall counts as killed too.
  weapon->AfterStrike(Position(), !target || target->IsDead);
  DestoryThis();
}

void ThunderStrike::Splash(const IAtkable* target) {
  constexpr int32_t kMostVictims = 5;  // the target included
  const float radius = weapon->area_range * (1 + weapon->ThunderStrikeSputterRangeUpParam);
  // Gathered once, so a second round strikes the same enemies.
  const Hits victims = Hits::From(
      InBattle<Targets>().GetPosAroundTargets(Position(), kMostVictims, radius, weapon->AttackType()));
  if (weapon->ThunderStrikeDizzy)
    for (IAtkable* victim : victims) Afflict(*victim, weapon->ThunderStrikeDizzyBuffId, weapon.Get());
  for (int32_t round = weapon->ThunderStrikeSputterTimesUp ? 2 : 1; round > 0; --round)
    for (IAtkable* victim : victims)
      if (victim != target) Strike(*victim, MulCeil(weapon->area_dmg_factor, damage));
  PlayEffect(weapon->ThunderStrikeSuper ? weapon->ThunderStrikeSuperAreaRes : weapon->area_dmg_res,
             {.at = Position(), .scale = Vec2{weapon->area_range, weapon->area_range}});
}

void ThunderStrike::Explode() {
  // For example, half of an origin_damage() of 200 raised by 0.25 gives 125.
  const float factor = weapon->ThunderStrikeExplodeDmgFactor * float(weapon->origin_damage());
  Blast(Position(), explode_range * (1 + weapon->ThunderStrikeExplodeRangeParam),
        Trunc(factor * (1 + weapon->ThunderStrikeExplodeDmgParam)));
}

void ThunderStrikeSingle::InitData(BaseWeapon& weapon, LifeRef<IAtkable> struck, int32_t dmg) {
  Begin(weapon);
  target = struck;
  damage = dmg;
  duration = dmg_delay;
  // Stretches the line at once; no time has passed, so the hit still waits for dmg_delay.
  CustomUpdate(0);
}

void ThunderStrikeSingle::CustomUpdate(float seconds) {
  if (Line) Stretch(*Line, Position(), target ? target->ActorPosCache : Position());
  duration -= seconds;
  if (duration >= 0) return;
  if (target) Strike(*target, damage);
  DestoryThis();
}
