/*
 * Fires a volley of blasts from a coroutine that may wait between shots. Each shot picks a point
 * and then either blasts there, after a warning circle if there is a warning time, or sends out a
 * throw that rises and homes in on the point. Both ways end in CreateDmg, whose effect hurts after
 * one delay and ends after another. A throw can outlive its skill, so it tests that reference
 * before each use.
 */
#include "battle/enemy_skills/enemy_random_range.h"

#include "battle/battle.h"
#include "battle/effects/warnings.h"
#include "battle/projectiles/motion.h"
#include "battle/units/hero.h"
#include "util/random.h"

REGISTER(EnemyRandomRangeData);
REGISTER(EnemyRandomRangeWeapon);
REGISTER(EnemyRandomRangeEffect);
REGISTER(EnemyRandomRangeThrow);

namespace {

constexpr float kWidestLean = 0.15f;  // of a rising throw
constexpr float kLandingDistance = 0.15f;

}  // namespace

// ---- The skill

void EnemyRandomRangeWeapon::Shoot(float skillTime) {
  if (!CanEmitter()) return;
  SyncDamage();
  Spawn(Volley(skillTime));
}

Task<> EnemyRandomRangeWeapon::Volley(float skillTime) {
  // CanEmitter is asked again before each shot because the enemy's state may change during the
  // waits; a failure ends the volley early.
  for (int32_t i = 0; i < Amount() && CanEmitter(); ++i) {
    if (data->Throwing)
      CreateThrow(NextPoint());
    else
      CreateRangeDmg(NextPoint());
    // The wait also follows the last shot: three shots 0.5 seconds apart leave at 0, 0.5 and 1,
    // and the base Shoot runs at 1.5.
    if (data->Interval > 0) co_await OwnTime(data->Interval);
  }
  EnemyBaseWeapon::Shoot(skillTime);
}

Vec2 EnemyRandomRangeWeapon::NextPoint() const {
  const Hero* hero = TheBattle().controlHero.Get();
  // Read anew for each shot, so a volley follows a moving hero. Without a hero the points are
  // random.
  if (data->Track && hero) return hero->WPosition();
  return Position() + Utils::RandomPosInRange(data->RandamRange.y, data->RandamRange.x);
}

void EnemyRandomRangeWeapon::CreateRangeDmg(Vec2 point) {
  if (data->OnceWarningTime <= 0) return CreateDmg(point);
  LoadWarning(range() / 2, data->OnceWarningTime, point);
  // The point is captured, so the blast hits where the circle was shown even if the hero has moved
  // on.
  After(data->OnceWarningTime, [this, point] { CreateDmg(point); });
}

void EnemyRandomRangeWeapon::CreateDmg(Vec2 point) {
  Emit<EnemyRandomRangeEffect>(ResName(), point, [this](auto& blast) { blast.InitData(*this); });
}

void EnemyRandomRangeWeapon::CreateThrow(Vec2 point) {
  Emit<EnemyRandomRangeThrow>(ResOtherName(), Position(), [this, point](auto& lob) {
    lob.InitData(*this, point, data->OnceWarningTime);
  });
}

// ---- The blast

void EnemyRandomRangeEffect::InitData(BaseWeapon& weapon) {
  Begin(weapon);
  SetActorType(false);
  Spawn(Process());
}

Task<> EnemyRandomRangeEffect::Process() {
  co_await Wait(damageTime);
  CastDamage();
  co_await Wait(destoryTime);
  Finish();
}

// ---- The throw

void EnemyRandomRangeThrow::InitData(EnemyRandomRangeWeapon& skill, Vec2 target, float onceWarningTime) {
  Begin(skill, false);
  SetActorType(false);
  weapon = skill;
  targetPos = target;
  curTime = 0;
  curLerpVal = minlerpVal;
  curvelocity = {Utils::Fight().Range(-kWidestLean, kWidestLean), 1};
  object().PointRight(curvelocity);
  // The time only decides whether a circle is shown; the circle stays until the throw ends.
  if (onceWarningTime <= 0) return;
  skill.LoadStaticWarning(range / 2, target,
                          [self = LifeRef<EnemyRandomRangeThrow>(this)](CircleWarning& circle) {
                            // The circle may arrive after the throw has ended, when OnEnd can no
                            // longer clear it, so it is cleared here.
                            if (self)
                              self->warning = circle;
                            else
                              circle.Clear();
                          });
}

void EnemyRandomRangeThrow::CustomUpdate(float seconds) {
  if (!weapon) ClearWarning();  // there will be no blast
  curTime += seconds;
  const float step = speed() * seconds;
  if (curTime > BeginTrackingTime) {
    const Vec2 to_target = targetPos - Position();
    // Adding the step keeps a fast throw from jumping past its point: at speed 6 and 0.05 seconds
    // it lands from 0.45 away.
    if (to_target.Length() <= step + kLandingDistance) {
      if (weapon) weapon->CreateDmg(Position());
      return Finish();
    }
    // With the defaults the share grows from 0.01 to 0.51 after half a second of tracking and
    // stops at 1.
    curLerpVal = std::min(curLerpVal + steplerpVal * seconds, 1.0f);
    curvelocity = TurnTowards(curvelocity.Normalized(), to_target.Normalized(), curLerpVal);
    object().PointRight(curvelocity);
  }
  object().SetPosition(Position() + curvelocity * step);
}

void EnemyRandomRangeThrow::ClearWarning() { BattleEntityPool::Release(warning.Get()); }
