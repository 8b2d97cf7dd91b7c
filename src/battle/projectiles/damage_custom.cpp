/*
 * Hurts everybody in a circle around the entity, either on call or in pulses. CastDamage() works
 * on `range` and can remember whom it hit lately; CastDamageOnce() takes its own size and
 * remembers nobody. DamageArea pulses with the first, Patch with the second, and both set their
 * numbers after Begin(), which would overwrite them.
 */
#include "battle/projectiles/damage_custom.h"

#include "battle/actors/atkable.h"
#include "battle/battle.h"
#include "battle/weapons/hit_buffs.h"
#include "framework/art/art_parts.h"

REGISTER(DamageCustom);
REGISTER(DamageArea);
REGISTER(Patch);

namespace {

struct MissingColliderReport {
  bool done = false;
};

bool HasCollider(IAtkable& victim) {
  if (victim.GetCollider2D()) return true;
  // The flag is shared through InBattle, so the first such victim is logged and later ones are
  // skipped silently.
  if (!std::exchange(InBattle<MissingColliderReport>().done, true))
    LogError("GetCollider2D = null" + victim.GetTF().name);
  return false;
}

}  // namespace

void DamageCustom::OnInitPool() {
  BaseWeaponEntity::OnInitPool();
  _enemies.clear();
}

void DamageCustom::CastDamage(int32_t dmg) {
  // Entries that are due go first, so their victims can be hit again in this very cast.
  std::erase_if(_enemies, [this](const LastHit& hit) {
    return Now().game - hit.time >= damageInterval - kFrameRounding;
  });
  for (IAtkable* victim : Around(Position(), range)) {
    if (!HasCollider(*victim) || Spares(*victim)) continue;
    DamageEvent(*victim, dmg);
    ProcessActor(*victim);
  }
}

bool DamageCustom::Spares(IAtkable& victim) {
  if (!enemiesDmgTime) return false;
  if (std::ranges::any_of(_enemies, [&](const LastHit& hit) { return hit.victim.Get() == &victim; }))
    return true;
  // A false answer also notes the hit, so ask only right before the damage.
  _enemies.push_back({&victim, Now().game});
  return false;
}

void DamageCustom::CastDamageOnce(float size, int32_t dmg) {
  for (IAtkable* victim : Around(Position(), size)) {
    DamageEvent(*victim, dmg);
    ProcessActor(*victim);
  }
}

void DamageArea::InitArea(float size, float interval) {
  range = size;
  pulse_ = {interval};
}

void DamageArea::LateStep(float seconds) {
  if (pulse_.Tick(seconds)) CastDamage();
}

void Patch::Lay(BaseWeapon& weapon, int32_t dmg, float seconds, int32_t buff) {
  Begin(weapon, false);
  // The size comes from the template's DmgRange; `range` still holds the weapon's number.
  SetScale(DmgRange);
  damage = dmg;
  duration = seconds;
  buff_ = buff;
  hurt = HurtAttriData{.NotUseWeaponHitback = !pushes, .IsHitNotShake = true};  // or it would never be still
  pulse_ = {IntervalDmgTime};
  age_ = 0;
  object().alpha = 0;
}

void Patch::CustomUpdate(float seconds) {
  constexpr float kFadeSeconds = 0.2f;
  age_ += seconds;
  // Fades in and out over 0.2 seconds. With a duration of 3, ages 0.1 and 2.9 both give 0.5; a
  // patch of 0.3 seconds peaks at 0.75.
  object().alpha = std::clamp(std::min(age_, duration - age_) / kFadeSeconds, 0.0f, 1.0f);
  if (const auto* fainter = object().Find<ArtFadeout>()) object().alpha *= fainter->Factor();
  if (pulse_.Tick(seconds)) CastDamageOnce(DmgRange);
  if (age_ > duration) DestoryThis();
}

void Patch::AfterHit(IAtkable& victim, int32_t) { Afflict(victim, buff_, parent.Get()); }
