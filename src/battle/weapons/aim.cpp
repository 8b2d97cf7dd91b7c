/*
 * Keeps a weapon's target between shots and computes shot directions. The three choosing methods
 * share target_, so a call to one can change what the next returns; the free functions below keep
 * no target, though some draw random numbers.
 */
#include "battle/weapons/aim.h"

#include "battle/actors/atkable.h"
#include "battle/scene/targets.h"
#include "battle/weapons/base_weapon.h"
#include "util/geometry.h"
#include "util/random.h"

namespace {

// An enemy that leaps out of the view cannot be hit until it has landed. A crate or a tower draws single
// shots; whoever kept aiming at it would leave the wall to the enemies.
bool WorthKeeping(const LifeRef<IAtkable>& target) {
  return target && target->Alive() && target->AsEnemy() &&
         InBattle<Targets>().PointInView(target->ActorPosCache);
}

}  // namespace

IAtkable* Aim::Remembered() {
  if (!WorthKeeping(target_)) target_ = weapon_.NearestEnemy(weapon_.damage());
  return target_.Get();
}

IAtkable* Aim::Unspent() {
  // NearestEnemy reserves the damage on a new target itself, so a kept one needs it done here.
  if (WorthKeeping(target_) && target_->ExpectHp >= 1)
    Targets::ComputeEnemyExpectHp(target_.Get(), weapon_.damage());
  else
    target_ = weapon_.NearestEnemy(weapon_.damage());
  return target_.Get();
}

IAtkable* Aim::First(int32_t shot) {
  // Refreshed for later shots too, as the fallback when no random enemy is found.
  IAtkable* remembered = Remembered();
  IAtkable* random = shot > 0 ? weapon_.RandomEnemy(weapon_.damage()) : nullptr;
  return random ? random : remembered;
}

Vec2 StartUnder(const IAtkable* target) { return {target ? target->ActorPosCache.x : 0, kStartHeight}; }

Vec2 Toward(Vec2 from, const IAtkable* target) {
  return target ? (target->ActorPosCache - from).Normalized() : kUp;
}

Vec2 TowardOrAnywhere(Vec2 from, const IAtkable& target) {
  const Vec2 direction = Toward(from, &target);
  return direction == Vec2() ? RandomDirection() : direction;
}

Vec2 Fan(Vec2 direction, int32_t index, float step_degrees) {
  // Index 0 has zero steps, so its sign does not matter; with a step of 10, indexes 1 to 4 give
  // 10, -10, 20 and -20.
  const float side = index % 2 == 1 ? 1 : -1;
  return Utils::Math::VecRotateRoundDir(direction, side * float((index + 1) / 2) * step_degrees);
}

Vec2 Arc(int32_t index, int32_t count, float middle_degrees) {
  // Around 90, three items lie at 30, 90 and 150, four at 0, 45, 90 and 135.
  return engine::Direction(middle_degrees + 180 / float(count) * float(index - count / 2));
}

Vec2 Scatter(int32_t index) {
  // y is never 0, so there is a direction to normalize whatever the lean.
  return Vec2{Utils::Fight().Range(-1.0f, 1.0f), index < 2 ? 1.0f : -1.0f}.Normalized();
}

Vec2 RandomDirection() { return Utils::RandomRectPos(1, 1, {}).Normalized(); }
