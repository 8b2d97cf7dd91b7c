/*
 * Runs a dropped penguin and the mist that circles it. InitData clears the state and starts
 * Process, which waits out the fall, deals the landing blow, lets the penguin settle, switches on
 * the mist if the weapon rotates, and ends the penguin after its duration. Meanwhile CustomUpdate
 * shoots icicles once the spin has begun, and the mist's contacts come back as hits through
 * SubTriggerEvent.
 */
#include "battle/weapons/ice/ice_penguin.h"

#include <numbers>

#include "battle/actors/atkable.h"
#include "battle/core/factors.h"
#include "battle/weapons/ice/ice_penguin_weapon.h"
#include "util/random.h"

REGISTER(IcePenguinIceMist);
REGISTER(IcePenguinEffect);

namespace {

constexpr float kFallSeconds = 0.3f;
constexpr float kSettleSeconds = 0.3f;
constexpr float kFullTurn = 2 * std::numbers::pi_v<float>;

}  // namespace

// ---- The penguin

void IcePenguinEffect::InitData(IcePenguinWeapon& dropped_by) {
  weapon = dropped_by;
  Begin(dropped_by, false);
  SetScale(dropped_by.FallRange * (1 + dropped_by.FallRangeRate));
  // Must be cleared before Process starts, which sets it again only for a penguin that spins.
  IsStartShootIcicle = false;
  icicles_.Reset();
  if (root2) root2->SetActive(false);
  if (IceMist) IceMist->belongWeapon = this;
  if (IceMist && IceMist->IcePenguinNode) IceMist->IcePenguinNode->SetAngle(0);
  Spawn(Process());
}

Task<> IcePenguinEffect::Process() {
  co_await Wait(kFallSeconds);
  PlayerExplosionEffect(Position(), range);
  CastDamage(weapon->FallGroundDmgParam > 0 ? MulTrunc(1 + weapon->FallGroundDmgParam, damage) : damage);
  co_await Wait(kSettleSeconds);
  // Asked once, after landing: a rotate card taken during the fall still counts, a later one does
  // not reach this penguin.
  if (weapon->IsRotate && IceMist) {
    if (root2) root2->SetActive(true);
    IceMist->InitIceMist(*weapon);
    IsStartShootIcicle = true;
  }
  co_await Wait(duration);
  DestoryThis();
}

void IcePenguinEffect::CustomUpdate(float seconds) {
  if (!IsStartShootIcicle || !weapon->IsShootIcicle) return;
  icicles_.period = weapon->IcicleInterval;  // the card may come while it spins
  if (!icicles_.Tick(seconds)) return;
  // IcicleAngle is the full width of the cone: 60 leans the shot by -30 to 30 degrees from
  // straight up.
  const float lean = Utils::Fight().Range(-weapon->IcicleAngle / 2, weapon->IcicleAngle / 2);
  weapon->IcicleShoot(engine::Direction(engine::AngleOf(kUp) + lean), Position());
}

void IcePenguinEffect::SubTriggerEvent(engine::Collider& other) {
  IAtkable* victim = IsInit && other.tag() == actorTag() ? other.object().Find<IAtkable>() : nullptr;
  if (victim) DamageEvent(*victim, MulCeil(1 + weapon->FogDmgRate, damage));
}

// ---- The mist

void IcePenguinIceMist::CpnAwake() {
  SubCollisionEvent::CpnAwake();
  // Read once, before PhysicsStep starts to overwrite the position it comes from.
  radius = object().LocalPosition().x;
}

void IcePenguinIceMist::InitIceMist(const IcePenguinWeapon& weapon) {
  speed = weapon.speed();
  TriggerIntervalTime = weapon._dmgInterval;
  object().SetLocalScale(1 + weapon.IceMistRange);
}

void IcePenguinIceMist::PhysicsStep() {
  const Vec2 outwards{std::cos(angle), std::sin(angle)};
  object().SetLocalPosition(outwards * radius);
  object().PointUp(outwards);
  if (IcePenguinNode) IcePenguinNode->PointRight(outwards);
  angle = angle <= kFullTurn ? angle + speed * float(engine::Clock::kPhysicsStep) : 0;
}
