/*
 * Flies an enemy's projectile from its pattern and handles its hits and its end.
 * InitEnemyBallistic must come first, since it sets the pattern that the other methods read. Each
 * update then moves it, through the base class for the straight kinds and through FlyPath for the
 * others, and lets it grow. Fences, blocking colliders and other causes of its end lead to
 * DestoryThis, which fires the follow-up pattern, lays the trap and either explodes or finishes.
 */
#include "battle/enemy_skills/enemy_ballistic.h"

#include "battle/battle.h"
#include "battle/core/chance.h"
#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/enemy_skills/enemy_ballistic_weapon.h"
#include "battle/enemy_skills/enemy_trap.h"
#include "battle/projectiles/motion.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/weapons/aim.h"
#include "framework/constants.h"
#include "util/random.h"

REGISTER(EnemyBallistic);

namespace {

// How far beyond its next step it looks for a fence.
constexpr float kBounceLookAhead = 0.6f;
constexpr float kStopLookAhead = 0.3f;

}  // namespace

void EnemyBallistic::InitEnemyBallistic(EnemyBallisticWeapon& weapon, const BallisticPattern& data,
                                        Vec2 direction, Vec2 centre) {
  ebWeapon = weapon;
  pattern_ = data;
  ebData = &*data;
  btype = ebData->ballisticType;
  // DestoryThis sets this and Explode switches collisions off, so both are put back for an object
  // that is initialised again.
  ending_ = false;
  CaleCollision = true;
  object().tag = Const::EnemyWeapon;
  InitData(weapon, direction, ebData->FixedSelfAngle);

  damage = weapon.GetCustomDamage(*ebData);
  range = weapon.GetCustomRange(*ebData);
  _speed = weapon.GetCustomSpeed(*ebData);
  originalSize = weapon.range();
  SetDestoryByDis(ebData->Distance);
  // The count is of hits, not of victims passed: a weapon Passthrough of 2 allows 3 hits.
  SetPierce(ebData->passthrough < 1 ? Pierce::Once() : Pierce::Count(weapon.Passthrough() + 1));
  StayDamage = ebData->dmgInterval > 0;
  if (StayDamage) StayDamageInterval = ebData->dmgInterval;
  waveVal = 0;
  startPos = centre;
  rad = std::atan2(direction.y, direction.x);
  if (btype == BallisticType::Curve) object().SetPosition(centre);
}

// Call it after InitEnemyBallistic, which sets the phase to 0. Index 1 starts half a turn later,
// and index 2 a full turn later, in step with index 0 again.
void EnemyBallistic::InitWave(int32_t index) { waveVal = float(index) * engine::kPi; }

// ---- Flight

void EnemyBallistic::CustomUpdate(float seconds) {
  if (btype == BallisticType::Normal || btype == BallisticType::Rule || btype == BallisticType::OpenFire)
    Ballistic::CustomUpdate(seconds);
  else if (!CheckDestory(seconds))
    FlyPath(seconds);
  if (OpenUpdate) Grow(seconds);
}

void EnemyBallistic::FlyPath(float seconds) {
  if (btype == BallisticType::Curve) {
    // On a spiral the speed is an angle: speed 2 for 0.5 seconds turns it by 1 radian.
    rad += speed() * seconds;
    object().SetPosition(OnSpiral(startPos, rad, ebData->RotRadiusSpeed, ebData->clockwise));
    return ProcessUpdateCustom(seconds);
  }
  // The homing below reads the hero's position. The wave kind comes after this test too, so
  // without a valid hero it also stays where it is.
  if (!TheBattle().CheckHeroVaild()) return;
  if (btype == BallisticType::Wave) {
    waveVal += ebData->WaveSpd * seconds;
    object().SetPosition(Position() +
                         WaveVelocity(_localDirection, speed(), waveVal, ebData->WaveRange) * seconds);
    return ProcessUpdateCustom(seconds);
  }
  const Vec2 to_hero = (TheBattle().controlHero->object().Position() - Position()).Normalized();
  // Tracking turns fully towards the hero in each update. The other kind moves its direction by a
  // share: with 0.1 it keeps nine tenths of the old one.
  const float turn =
      btype == BallisticType::Tracking ? 1 : std::clamp(ebData->CurveTrackingLerpVal, 0.0f, 1.0f);
  _localDirection = engine::Lerp(_localDirection, to_hero, turn);
  object().PointRight(_localDirection);
  // This path does not call ProcessUpdateCustom, so the fence test there does not apply to homing
  // projectiles.
  object().SetPosition(Position() + _localDirection * (speed() * seconds));
}

// Bounces off fences and scenery, or ends there.
void EnemyBallistic::ProcessUpdateCustom(float seconds) {
  // At speed 10 and 0.02 seconds the step is 0.2, so it looks 0.8 ahead if it rebounds and 0.5 if
  // it stops.
  const float length = speed() * seconds + (ebData->rebound ? kBounceLookAhead : kStopLookAhead);
  const auto bounced = Bounce(Position(), _localDirection, length, Const::Layer::EnemyBlockLayerMask);
  if (!bounced) return;
  if (!ebData->rebound) return DestoryThis();
  _localDirection = *bounced;
  if (!ebData->FixedSelfAngle) object().PointRight(_localDirection);
}

void EnemyBallistic::Grow(float seconds) {
  if (ebData->GrowLarger <= 0) return;
  originalSize += ebData->GrowLarger * seconds;
  // The counter runs on past the limit, but the scale is no longer set, so the projectile keeps
  // the last size below MaxLarger.
  if (originalSize < ebData->MaxLarger) SetScale(originalSize);
}

// ---- Hits

void EnemyBallistic::CustomTriggerEnter(engine::Collider& other) {
  // A Strong projectile flies on through the colliders that end the others.
  if (!ebData->Strong && other.object().Find<DefDamageCollision>()) DestoryThis();
}

void EnemyBallistic::HitEvent(IAtkable& victim) {
  const Wall* wall = TheBattle().wall.Get();
  const bool at_wall = wall && victim.AsActor() == wall;
  // Chance is rolled only for the wall, and a throw back replaces the damage of that hit.
  if (at_wall && RollsPercent(wall->BulletBackPro))
    ThrowBack();
  else
    DamageEvent(victim);
}

void EnemyBallistic::ThrowBack() {
  SetPierce(Pierce::Count(2));  // the wall counts as the first hit
  // Normal flight leaves out FlyPath, so a projectile that homed, swung or spiralled now goes
  // straight up, with its full distance ahead of it again.
  btype = BallisticType::Normal;
  destroyDistance = ebData->Distance;
  at_summon_ = false;
  _localDirection = kUp;
  object().PointRight(kUp);
  object().tag = Const::HeroTag;
  JoinSide(true);
}

// ---- End

void EnemyBallistic::DestoryThis() {
  // Several causes can end it, and a delayed explosion leaves it in place for a while; the
  // exchange lets only the first call through, so pattern, trap and explosion happen once.
  if (!IsInit || std::exchange(ending_, true)) return;
  const Vec2 at = Position();
  if (ebWeapon && ebData->triggerData) ebWeapon->ManualEmitter(at, ebData->triggerData, true);
  EnemyTrap::Lay(SkillSource::Of(*this), ebData->EffectRes, at);
  // Explode calls Finish itself after its damage, so the object must not be finished here as well.
  if (ebData->ExplodeRange > 0) return Spawn(Explode());
  Finish();
}

// While it waits for a delayed explosion it stands still and hits nothing.
Task<> EnemyBallistic::Explode() {
  OpenUpdate = false;
  // Switched off before the wait, so touching something meanwhile does no extra damage.
  CaleCollision = false;
  PlayEffect(ebData->ExplodeRes, {.at = Position()});
  if (ebData->ExplodeDmgTime > 0) co_await Wait(ebData->ExplodeDmgTime);
  // ExplodeRange only decides whether there is an explosion; the radius is the range taken from
  // the weapon at the start.
  OverlapCircleDamage(Position(), range, 0, {.hooks = true});
  Finish();
}
