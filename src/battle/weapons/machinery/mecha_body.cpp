/*
 * Runs one phase of a mecha's attack. InitMecha sets a body up for its phase; from then on Flying
 * watches its position, while Hover and Stand wait out their times. A body does not change phase
 * itself: Hover and Stand ask the weapon for a successor, which starts where this one is. The
 * weapon's values decide which extra parts are shown and whether the landing hurts.
 */
#include "battle/weapons/machinery/mecha_body.h"

#include "battle/actors/atkable.h"
#include "battle/battle.h"
#include "battle/core/factors.h"
#include "battle/weapons/machinery/mecha_weapon.h"

REGISTER(MechaBody);

namespace {

constexpr float kHoverX = 3;
constexpr float kDropHeight = 1, kDropSeconds = 0.2f;
constexpr float kLandingDelay = 0.4f;  // from the start of the drop
constexpr float kLandingShake = 0.3f, kLandingSize = 2;
constexpr float kStandSeconds = 1;

void Show(const Ref<Object>& part, bool shown) {
  if (part) part->SetActive(shown);
}

}  // namespace

void MechaBody::InitMecha(MechaWeapon& called_by, MechaState phase) {
  InitShot(called_by, {}, called_by.damage(), Pierce::All());
  if (phase != MechaState::show) AppearAtOnce();
  // Replaces the short life that InitShot has just set, so it must come after that call; each
  // phase ends by its own rules.
  duration = Flight::kForever;
  state = phase;
  IsFirstHit = false;
  const float forward = Position().x < 0 ? 1 : -1;
  if (Facing) Facing->SetLocalScale({forward, 1});
  Show(Saw, called_by.BleedBuffID > 0);
  Show(MissilePod, called_by.MechaBulletDmgParam > 0);
  Show(Gun, false);
  switch (phase) {
    case MechaState::show:
      Dir = {forward, 0};
      break;
    case MechaState::down:
      Spawn(Stand());
      break;
    case MechaState::go:
      Dir = Vec2{forward, 1} * called_by.data->amplitude;
      sprint_start_ = Position();
      break;
  }
}

void MechaBody::Flying(float) {
  if (state == MechaState::go) return Sprint();
  // Dir.x is 1 or -1, so one test serves both sides: from the left it holds from x = -3 on, from
  // the right from x = 3.
  if (state == MechaState::show && Dir != Vec2() && Position().x * Dir.x >= -kHoverX) Spawn(Hover());
}

Task<> MechaBody::Hover() {
  // A zero Dir keeps Flying from starting a second Hover.
  Dir = {};
  Show(Gun, true);
  weapon->StrafeBullet(Position());
  weapon->ShootMechaBullet(Position());
  co_await Wait(weapon->MechaDuration());
  Show(Gun, false);
  engine::TweenMoveWorld(object(), Position() - Vec2{0, kDropHeight}, kDropSeconds);
  co_await Wait(kLandingDelay);
  if (!weapon) co_return;
  TheBattle().CameraShake(kLandingShake);
  weapon->ChangeMecha(*this, MechaState::down);
  if (weapon->MechaDownDmgParam > 0)
    Blast(Position(), kLandingSize, MulCeil(weapon->MechaDownDmgParam, damage), {.hooks = true});
}

Task<> MechaBody::Stand() {
  co_await Wait(kStandSeconds);
  if (weapon) weapon->ChangeMecha(*this, MechaState::go);
}

void MechaBody::Sprint() {
  // The path is diagonal, so 10 units from x = -3 lead to about x = 4, short of the edge at 6.
  // From there a distance above roughly 12.7 is not reached.
  if (sprint_start_ && (Position() - *sprint_start_).Length() >= weapon->ElectricSawDistance) {
    sprint_start_.reset();
    if (weapon->ElectricSawDmgParam > 0) Show(Saw, false);
    weapon->ShootMechaSaw(Position());
  }
  if (std::abs(Position().x) >= kEdgeX) Finish();
}

void MechaBody::HitEvent(IAtkable& victim) {
  DamageEvent(victim, Against(victim, BuffType::Freeze, weapon->FreezeDmgParam, damage));
  if (!std::exchange(IsFirstHit, true)) weapon->ShootMechaPart(victim.ActorPosCache);
  if (victim.Alive()) {
    Afflict(victim, weapon->data->DizzyBuffID, weapon.Get(), weapon->DizzyProbability);
    Afflict(victim, weapon->BleedBuffID, weapon.Get());
  }
  weapon->hearts.CreateMechaHeart();
}
