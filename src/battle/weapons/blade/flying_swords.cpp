/*
 * Moves the swords and formations of the flying sword weapon and works out what their blows do.
 * Both kinds of sword start through LaunchAt(), which stores the weapon and the quarry; their
 * Init() then adds what differs. Card values such as bonuses and chances are read through the
 * stored weapon at the moment of a hit, so a card picked during the flight already counts. Raise()
 * adjusts the damage for the victim, and AfterHit() handles what follows, including the kill count
 * from which the weapon sizes its streams.
 */
#include "battle/weapons/blade/flying_swords.h"

#include "battle/core/chance.h"
#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/projectiles/motion.h"
#include "battle/scene/targets.h"
#include "battle/weapons/blade/flying_sword_weapon.h"
#include "util/random.h"

REGISTER(FlyingSwordBullet);
REGISTER(FlyingSwordSpecialBullet);
REGISTER(FlyingSwordFormation);
REGISTER(FlyingSwordFormationBig);

namespace {
constexpr std::string_view kAnimation = "animation";
}

// ---- FlyingSword

void FlyingSword::LaunchAt(FlyingSwordWeapon& sent_by, const Quarry& quarry, Pierce hits) {
  weapon = sent_by;
  target = quarry;
  onlyAlive = true;
  // A target on the very same spot gives no direction, so the sword then flies up.
  const Vec2 direction = (target.Place() - Position()).Normalized();
  Launch(sent_by, direction == Vec2() ? kUp : direction, {.hits = hits, .life = Flight::kForever});
}

int32_t FlyingSword::Raise(IAtkable& victim, int32_t dmg) {
  return &victim == target.Get() ? MulCeil(1 + weapon->MainDmgUpFactor, dmg) : dmg;
}

// ---- FlyingSwordBullet

void FlyingSwordBullet::Init(FlyingSwordWeapon& sent_by, const Quarry& quarry) {
  // LaunchAt() has to come first: it sets the target that the flight time is measured to, and it
  // launches with an endless life, which duration then replaces.
  LaunchAt(sent_by, quarry, Pierce::All());
  curve_time = speed() > 0 ? (target.Place() - Position()).Length() / speed() : 0;
  duration = curve_time;
  offset_value = Utils::Fight().Range(offset_range.x, offset_range.y);
  offset_ = 0;
}

Vec2 FlyingSwordBullet::Movement(float seconds) {
  // With 0.5 s of flight and 0.25 s left, progress is 0.5. If the curve gives 0.8 there and
  // offset_value is 2, the sword belongs 1.6 off the line; from 1.5 it moves 0.1 sideways. The
  // curve must end at 0 for the sword to end on the target's spot. A flight of no length counts as
  // finished, which avoids dividing by zero.
  const float progress = curve_time > 0 ? 1 - duration / curve_time : 1;
  const float before = std::exchange(offset_, height_curve.At(progress) * offset_value);
  const Vec2 movement = Dart::Movement(seconds) + Vec2{-Dir.y, Dir.x} * (offset_ - before);
  object().PointRight(movement);
  return movement;
}

void FlyingSwordBullet::AfterHit(IAtkable& victim, int32_t) {
  if (victim.IsDead) ++weapon->CurrAddSwordNum;
  PlayerExplosionEffect(Position(), 1);
}

// ---- FlyingSwordSpecialBullet

void FlyingSwordSpecialBullet::Hover() {
  object().PointRight(kUp);
  GetCollider2D()->SetEnabled(false);
  particle->SetActive(false);
}

// Undoes Hover() and clears both flags, so that a sword used again has its bounce and its turn
// back.
void FlyingSwordSpecialBullet::Init(FlyingSwordWeapon& sent_by, const Quarry& quarry) {
  LaunchAt(sent_by, quarry, Pierce::Count(sent_by.SpecialSwordPassthrough));
  damage = sent_by.Part(sent_by.FlyingSwordGetSpecialDmgFactor, sent_by.FlyingSwordGetSpecialDmgParam);
  GetCollider2D()->SetEnabled(true);
  particle->SetActive(true);
  bounced_ = false;
  is_attacked_again = false;
}

void FlyingSwordSpecialBullet::Flying(float) {
  target.Place();
  const Vec2 mirrored = BounceInside(InBattle<Targets>().cameraWorldRect, Position(), Dir);
  if (mirrored == Dir) return;
  // The bounce is spent only if the card allows it. At the next edge DestoryThis() decides between
  // turning back and ending.
  if (!weapon->FlyingSwordSpecialReflect || std::exchange(bounced_, true)) return DestoryThis();
  TurnTo(mirrored);
}

// A call does not always end the sword: with the card, the first one sends it back at its target.
// The turn is not spent when the sword is exactly on the target, as there is no direction to take;
// it ends instead.
void FlyingSwordSpecialBullet::DestoryThis() {
  const Vec2 back = (target.Place() - Position()).Normalized();
  if (!weapon->FlyingSwordSpecialAttackAgain || back == Vec2() || std::exchange(is_attacked_again, true))
    return Finish();
  TurnTo(back);
}

void FlyingSwordSpecialBullet::AfterHit(IAtkable& victim, int32_t) {
  if (victim.IsDead) ++weapon->CurrAddSwordNum;
  Afflict(victim, weapon->FlyingSwordSpecialBloodBuffID, weapon.Get(), weapon->FlyingSwordSpecialBloodChance);
  if (victim.Alive() && Rolls(weapon->FlyingSwordExplodeChance))
    Blast(Position(), weapon->SwordExplodeRange, weapon->Part(weapon->SwordExplodeDmgFactor),
          {.effect = &weapon->SwordExplodeRes});
  PlayEffect(weapon->SwordExplodeRes, {.at = victim.ActorPosCache, .scale = Vec2{1, 1}});
}

// ---- FlyingSwordFormation

void FlyingSwordFormation::InitData(FlyingSwordWeapon& called_by, LifeRef<IAtkable> target) {
  weapon = called_by;
  main_target = target;
  pushes = false;
  onlyAlive = true;
  Lay(called_by, called_by.Part(called_by.FlyingSwordFormationDmgFactor), PlaySpineAnim(kAnimation));
}

// The bleeding bonus works on the number that the main target's bonus has already raised.
int32_t FlyingSwordFormation::Raise(IAtkable& victim, int32_t dmg) {
  if (&victim == main_target.Get()) dmg = MulCeil(1 + weapon->MainDmgUpFactor, dmg);
  return Against(victim, BuffType::Bleeding, weapon->FlyingSwordBloodFormationDmgUpFactor, dmg);
}

void FlyingSwordFormation::AfterHit(IAtkable&, int32_t) { TheBattle().CameraShake(kHeavyBlowShake); }

// ---- FlyingSwordFormationBig

void FlyingSwordFormationBig::InitData(FlyingSwordWeapon& weapon) {
  Begin(weapon);
  damage = weapon.Part(weapon.FlyingSwordBigSwordDmgFactor);
  Spawn(Fall());
  // With the default times, 1 s for the shake and 0.5 s for the explosion, the camera does not
  // shake at all.
  if (camera_shake_time <= dmg_time) Spawn(Shake());
}

Task<> FlyingSwordFormationBig::Fall() {
  const float length = PlaySpineAnim(kAnimation);
  co_await Wait(dmg_time);
  Blast(Position(), dmg_range, damage, {.hooks = true});
  // Waits for the rest of the animation: of 2 s with the explosion at 0.5 s, another 1.5 s.
  co_await Wait(length - dmg_time);
  DestoryThis();
}

Task<> FlyingSwordFormationBig::Shake() {
  co_await Wait(camera_shake_time);
  TheBattle().CameraShake(kHeavyBlowShake);
}
