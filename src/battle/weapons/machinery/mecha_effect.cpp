/*
 * Sets up what mechas shoot and drop, and lets it end in a hit or a blast. InitShot is the shared
 * start: it ties the shot to its weapon, launches it and sets its damage. InitPart and InitMissile
 * call it first and then change what differs. AfterHit reports the dead to the weapon's hearts.
 */
#include "battle/weapons/machinery/mecha_effect.h"

#include "battle/actors/atkable.h"
#include "battle/weapons/machinery/mecha_weapon.h"
#include "util/random.h"

REGISTER(MechaEffect);
REGISTER(MechaPart);
REGISTER(MechaMissile);

namespace {

constexpr float kShotSeconds = 3;
constexpr float kLooseFlightSeconds = 1;
// A missile that has flown so long explodes at this distance already.
constexpr float kLateSeconds = 1.5f, kLateReach = 0.3f;

}  // namespace

void MechaEffect::InitShot(MechaWeapon& fired_by, Vec2 direction, int32_t dmg, Pierce hits,
                           std::optional<HurtAttriData> attributes) {
  weapon = fired_by;
  Launch(fired_by, direction, {.hits = hits, .onePerFrame = false, .sized = false, .life = kShotSeconds});
  damage = dmg;
  hurt = attributes;
  onlyAlive = true;
}

void MechaEffect::AfterHit(IAtkable& victim, int32_t) {
  if (victim.IsDead) weapon->hearts.KillEnemyCount();
}

void MechaPart::InitPart(MechaWeapon& dropped_by, int32_t dmg) {
  InitShot(dropped_by, {}, dmg, Pierce::All(), HurtAttriData{.IsHitNotVoice = true});
  // Overrides the 3 seconds from InitShot. Damage and range are fixed here too, so a card picked
  // later does not change a mine that already lies there.
  duration = dropped_by.data->Partduration;
  ExporRange = dropped_by.ExplodeRange();
  object().SetAngle(Utils::Fight().Range(0.0f, 180.0f));
}

// A crate does not set it off.
void MechaPart::HitEvent(IAtkable& victim) {
  if (!victim.AsEnemy()) return;
  Blast(Position(), ExporRange, damage, {.hooks = true});
  Finish();
}

void MechaMissile::InitMissile(MechaWeapon& fired_by, Vec2 target, int32_t dmg) {
  InitShot(fired_by, {}, dmg, Pierce::All());
  CaleCollision = false;
  _speed = fired_by.data->BulletSpeed;
  flight_ = {
      .Target = target, .rotSpeed = fired_by.data->BulletRotSpeed, .forcedirtime = kLooseFlightSeconds};
  // The coin flip starts some missiles the other way round, so a volley can curve in from both
  // sides.
  object().PointUp((target - Position()) * (Utils::Fight().Chance(0.5f) ? 1.0f : -1.0f));
}

void MechaMissile::FixedStep(float seconds) {
  if (!flight_.Fly(object(), speed(), flight_.dirtime >= kLateSeconds ? kLateReach : 0, seconds)) return;
  Blast(Position(), weapon->data->BulletExplodeRange, damage, {.hooks = true});
  Finish();
}
