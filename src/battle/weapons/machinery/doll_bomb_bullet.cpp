/*
 * Init() fixes the start, the landing point and the blast size, and CustomUpdate() then flies the
 * doll there by its timer. On landing it explodes first and only then asks the weapon for a
 * bounce, which is a new doll with one jump less.
 */
#include "battle/weapons/machinery/doll_bomb_bullet.h"

#include "battle/actors/atkable.h"
#include "battle/core/factors.h"
#include "battle/weapons/machinery/doll_bomb_weapon.h"
#include "util/random.h"

REGISTER(DollBombBullet);

void DollBombBullet::Init(DollBombWeapon& thrown_by, const Quarry& thrown_at, int32_t jumps_left,
                          bool bounced) {
  weapon = thrown_by;
  Begin(thrown_by, false);
  ExplodeRange = thrown_by.ExplodeRange() * (bounced ? SecondExplodeRangeRate : 1);
  jump_count = jumps_left;
  form_pos = Position();
  target = thrown_at;
  // The place is taken once, so the doll does not follow an enemy that walks on.
  to_pos = target.Place();
  timer = 0;
  SetScale(1);
  object().PointUp(to_pos - form_pos);
}

void DollBombBullet::CustomUpdate(float seconds) {
  timer += seconds;
  // Capping at 1 prevents overshooting, and an air_time of 0 does not become a divisor.
  const float progress = timer < air_time ? timer / air_time : 1;
  object().SetPosition(form_pos + (to_pos - form_pos) * progress);
  SetScale(1 + height_curve.At(progress));
  if (progress < 1) return;
  Explode();
  if (jump_count > 0) weapon->Jump(Position(), target.Get(), jump_count - 1);
  Finish();
}

void DollBombBullet::Explode() {
  PlayerExplosionEffect(Position(), ExplodeRange);
  for (IAtkable* victim : Around(Position(), ExplodeRange)) RangeDamage(*victim, weapon->damage());
}

void DollBombBullet::RangeDamage(IAtkable& victim, int32_t dmg) {
  constexpr float kExtraHitChance = 0.2f;
  const auto extra_hit = [&](float rate) {
    if (rate > 0 && victim.Alive() && Utils::Fight().Chance(kExtraHitChance))
      Strike(victim, MulCeil(rate, dmg));
  };
  // Decided before the buffs below, so a freeze from this same hit does not count. For 100 damage
  // and a rate of 1.5 the strike is 150, while the extra hits still reckon from 100.
  const bool shatters = weapon->DollBombFreezeDmgUpRate > 0 && HasBuff(victim, BuffType::Freeze);
  Strike(victim, shatters ? MulCeil(weapon->DollBombFreezeDmgUpRate, dmg) : dmg);
  if (weapon->DollBombDizzy) Afflict(victim, weapon->dizzy_buff_id, weapon.Get());
  extra_hit(weapon->DollBombExtDmgRate);
  if (weapon->DollBombFireBuff) {
    Afflict(victim, weapon->DollBombFireBuff_id, weapon.Get());
    Afflict(victim, weapon->DollBombFreezeBuff_id, weapon.Get(), weapon->DollBombFireBuffChance);
  }
  extra_hit(weapon->GemDollBombChanceDmgRate);
}
