/*
 * Gives the player's helpers their shares of the hero's figures, their handling of damage, an
 * explosion on death and a way to wander. Both TakeDamage overloads put the same gate before the
 * ActorBase call and the same aftermath behind it. To wander, a caller asks TimeToThink, stores a
 * goal through HeadFor and then lets WalkToGoal move the actor by that stored goal and direction.
 */
#include "battle/allies/ally.h"

#include "battle/battle.h"
#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/projectiles/hits.h"
#include "battle/units/hero.h"
#include "battle/units/slider_2d.h"
#include "framework/constants.h"
#include "util/random.h"

namespace {
constexpr const char* kHurtEffect = "Hero_liuxue";
}  // namespace

// ---- Figures

void Ally::InheritHeroAtk(float share) {
  if (const Hero* hero = TheBattle().controlHero.Get(); hero && share > 0)
    _atk = AddSaturated(_atk, MulTrunc(share, hero->_atk));
}

void Ally::InheritHeroHp(float share) {
  const Hero* hero = TheBattle().controlHero.Get();
  if (!hero || share <= 0) return;
  _maxHp += MulTrunc(share, hero->_maxHp);
  Hp = _maxHp;
}

void Ally::SetMaxHpKeepingShare(int64_t maximum) {
  // The share is taken before _maxHp changes: with MaxHp() at 100, 50 hit points become 75 when
  // the new maximum is 150.
  Hp = Trunc<int64_t>(double(Hp) / double(MaxHp()) * double(maximum));
  _maxHp = maximum;
}

CooldownCallback Ally::ActionBarCallback() {
  return [this](float time, float cooldown) {  // its weapons end with it
    if (ActionBar) ActionBar->ShowCooldown(time, cooldown);
  };
}

// ---- Hits

bool Ally::RefusesHits() const { return TheBattle().GameOver || buff.IsInvincible(); }

void Ally::AfterHit() {
  UpdateHeadBar();
  PlayHurtEffect();
  buff.BeHurt();
}

int32_t Ally::TakeDamage(ActorBase& atker, int32_t dmg, BaseWeapon* weapon, PopTextType type) {
  if (RefusesHits()) return 0;
  const int32_t dealt = ActorBase::TakeDamage(atker, dmg, weapon, type);
  AfterHit();
  return dealt;
}

int32_t Ally::TakeDamage(ActorBase& atker, int32_t dmg, const HurtAttriData& data, BaseWeapon* weapon) {
  if (RefusesHits()) return 0;
  const int32_t dealt = ActorBase::TakeDamage(atker, dmg, data, weapon);
  AfterHit();
  return dealt;
}

void Ally::Hurt(int32_t dmg) {
  // Unlike TakeDamage, this path does not ask whether a buff makes the ally invincible.
  if (TheBattle().GameOver) return;
  PlayHurtEffect();
  ActorBase::Hurt(dmg);
  UpdateHeadBar();
}

void Ally::PlayHurtEffect() {
  if (!HurtEffectTime.Invalid()) PlayEffect(kHurtEffect, {.parent = this});
}

void Ally::OnDead(KillType killtype, BaseWeapon* weapon) {
  if (IsDead) return;
  ActorBase::OnDead(killtype, weapon);
  StopMove();
  EnableCollider(false);
  DeadExplosionEvent();
}

void Ally::DeadExplosionEvent() {
  if (deadExplosion <= 0 || deadExplosionRange <= 0) return;
  const Vec2 here = object().Position();
  PlayEffect(deadExplosionRes, {.at = here, .scale = Vec2{1, 1} * (2 * deadExplosionRange)});
  // With a share of 0.5 and Atk() at 40, each actor in the circle is hurt by 20.
  for (IAtkable* victim : Hits::InCircle(here, deadExplosionRange, Const::Layer::EnemyLayerMask))
    if (ActorBase* actor = victim->AsActor()) actor->Hurt(MulTrunc(deadExplosion, Atk()));
}

// ---- Wandering

bool Ally::TimeToThink() {
  // A ThinkTime of 0 lets the first call through. A choice made at 10 s with a range of 1 to 3
  // puts the next one between 11 and 13 s.
  if (ThinkTime > 0 && Now().game <= ThinkTime) return false;
  ThinkTime = Now().game + Utils::Fight().Range(ThinkTimeRange.x, ThinkTimeRange.y);
  return true;
}

Vec2 Ally::RandomPlaceAround(Vec2 centre) const {
  return centre + Utils::RandomPosInRange(MoveRange.x, MoveRange.y);
}

void Ally::HeadFor(Vec2 goal) {
  TargetPos = goal;
  direction = (goal - WPosition()).Normalized();
}

void Ally::WalkToGoal(float stopDistance) {
  // Squared lengths are compared, which saves a root: a stop distance of 0.5 means less than 0.25
  // here.
  const bool arrived = (TargetPos - WPosition()).LengthSquared() < stopDistance * stopDistance;
  if (arrived || direction == Vec2{}) return StopMove();
  ActorMove(direction * (Speed() * speedModify));
}
