/*
 * Moves the balls, times the black holes and lightning, and turns hits into further effects. A big
 * ball does its own work on top of the wandering of a small one: after the move it pulls, renews
 * its lightning, explodes and divides, and it asks its weapon for the current numbers each time.
 * Much of what it sets off is spawned by the weapon, so the two call each other. Black holes and
 * lightning do not wander; they hurt at intervals and end themselves.
 */
#include "battle/weapons/lightning/thunder_ball.h"

#include "battle/actors/atkable.h"
#include "battle/core/chance.h"
#include "battle/projectiles/motion.h"
#include "battle/projectiles/phases.h"
#include "battle/projectiles/quarry.h"
#include "battle/scene/targets.h"
#include "battle/weapons/lightning/thunder_ball_weapon.h"
#include "engine/render/animated.h"

REGISTER(ThunderBallSmall);
REGISTER(ThunderBall);
REGISTER(ThunderBallBlackHole);
REGISTER(ThunderBallLightning);

// ---- ThunderBallSmall

void ThunderBallSmall::Wander(BaseWeapon& weapon, float seconds) {
  Launch(weapon, RandomDirection(),
         {.hits = Pierce::Template(), .onePerFrame = FrameAttckCountLimit, .life = seconds});
}

void ThunderBallSmall::Flying(float) { Dir = BounceInside(InBattle<Targets>().Field(), Position(), Dir); }

// ---- ThunderBall

void ThunderBall::InitData(ThunderBallWeapon& dropped_by) {
  // Set before the launch, because Flying and HitEvent read it without a test.
  weapon = dropped_by;
  Wander(dropped_by, dropped_by.duration());
  // A pooled ball may have flown before, so its targets, clock, age and two once-only flags start
  // afresh.
  aroundActors.Clear();
  explosions_ = {dropped_by.ThunderBallExplodeInterval};
  age_ = 0;
  isfrist = true;
  divided_ = false;
}

void ThunderBall::Flying(float seconds) {
  ThunderBallSmall::Flying(seconds);
  age_ += seconds;
  // The pull is given for this step alone and renewed by the next, so it stops with the ball.
  if (weapon->enable_pull_effect) weapon->DragRangeTargets(Position(), seconds);
  if (weapon->ThunderBallLightingChainDmgFactor > 0) ReGetTargets();
  // Tick stands first so that the clock runs without the card too; a card picked in flight takes
  // effect at the next beat.
  if (explosions_.Tick(seconds) && weapon->ThunderBallExploadeDmgFactor > 0) {
    const int32_t dmg =
        weapon->Part(weapon->ThunderBallExploadeDmgFactor, weapon->ThunderBallExploadeDmgParam);
    Blast(Position(), weapon->ThunderBallExplodeRange, dmg, {.effect = &weapon->ThunderBallExplodeRes});
  }
  const bool divides = weapon->GemThunderBallDivisionNum > 0 && age_ > weapon->GemThunderBallDivisionDelay;
  // The exchange is reached only when divides holds, so the flag flips once and a ball divides a
  // single time.
  if (divides && !std::exchange(divided_, true)) Spawn(weapon->ShootGemDivision(*this));
}

void ThunderBall::ReGetTargets() {
  aroundActors.Refill(
      weapon->LightningCount,
      [] { return InBattle<Targets>().GetRandomEnemy(Const::TableDefine::MoveLayer::Floor); },
      [this](IAtkable& target) {
        Targets::ComputeEnemyExpectHp(&target, damage);
        weapon->SpawnLightning(*this, target);
      });
}

void ThunderBall::HitEvent(IAtkable& victim) {
  DamageEvent(victim);
  if (Rolls(weapon->ThunderBallThunderboltChance)) weapon->SpawnThunderBallThunderbolt(victim);
  if (weapon->ThunderBallDmgUpBuff) victim.AddBuffCustom(owner.Get(), weapon->ThunderBallDmgUpBuffId);
  // The factor is tested first, so isfrist is not used up while the card is missing: a ball that
  // has already hit something can still open its hole on the first hit after the pick.
  if (weapon->ThunderBallStartBlackHoleDmgFactor > 0 && std::exchange(isfrist, false))
    weapon->SpawnBlackHole(Position(), weapon->ThunderBallStartBlackHoleDmgFactor);
  Afflict(victim, weapon->GemThunderBallDizzyBuffId, weapon.Get(), weapon->GemThunderBallDizzyChance);
}

// Only a ball that has lived its time leaves something behind.
void ThunderBall::DestoryThis() {
  if (duration < 0) {
    // Neither call needs a test for its card: a DivisionCount of 0 makes no balls, and a factor of
    // 0 opens no hole.
    weapon->SpawnSmallBall(Position());
    weapon->SpawnBlackHole(Position(), weapon->ThunderBallEndBlackHoleDmgFactor);
  }
  Finish();
}

// ---- ThunderBallBlackHole

void ThunderBallBlackHole::InitData(ThunderBallWeapon& weapon, int32_t dmg) {
  const Phases phases{.start = "star"};
  Begin(weapon, false);
  range = weapon.BlackHoleRange;
  SetScale(range);
  damage = dmg;
  // The closing clip comes on top: a BlackHoleDuration of 3 s and a clip of 0.5 s give 3.5 s, and
  // the pulses go on during the clip.
  duration = weapon.BlackHoleDuration + (SpineAnim() ? SpineAnim()->Length(phases.end) : 0);
  pulse_ = {interval};
  Spawn(Phases::Play(LifeOf(*this), SpineAnim(), phases, duration));
}

void ThunderBallBlackHole::FixedStep(float seconds) {
  duration -= seconds;
  // Tested before the end, so a pulse due in the last step still lands.
  if (pulse_.Tick(seconds)) OverlapCircleDamage(Position(), range, damage);
  if (duration < 0) DestoryThis();
}

// ---- ThunderBallLightning

void ThunderBallLightning::InitData(BaseWeapon& weapon, LifeRef<BaseWeaponEntity> source,
                                    LifeRef<IAtkable> target, int32_t dmg, float interval) {
  Begin(weapon, false);
  source_ = source;
  curAtkTarget = target;
  damage = dmg;
  zaps_ = {interval};
  // Drops the points of an earlier use, so no old line shows before the first update.
  lineRender->points.clear();
}

void ThunderBallLightning::CustomUpdate(float seconds) {
  // Has to come first, as the lines below use both ends unchecked.
  if (!source_ || !CanBeHit(curAtkTarget)) return DestoryThis();
  lineRender->points = {source_->Position() + kUp * StartOffsetY,
                        curAtkTarget->ActorPosCache + kUp * EndOffsetY};
  if (zaps_.Tick(seconds)) DamageEvent(*curAtkTarget);
}

void ThunderBallLightning::Explode() {
  if (curAtkTarget) Blast(curAtkTarget->ActorPosCache, parent->ExplodeRange(), parent->ExplodeDmg());
}
