/*
 * A claw's life is one coroutine, Process(): it rises, strikes, stays for a while if it is a
 * lasting one, plays its end and removes itself. CustomUpdate() runs beside it and deals the
 * repeated hits once Process() has raised _IsStartDurationDmg. The weapon reference tells the
 * weapon's own claws, with centre damage, freezing and ice dragons, from borrowed ones, which do
 * without. Shards and dragons are ordered from the weapon, which emits them as FrostClawIceEdge.
 */
#include "battle/weapons/ice/frost_claw_effect.h"

#include "battle/actors/atkable.h"
#include "battle/core/factors.h"
#include "battle/scene/targets.h"
#include "battle/weapons/ice/frost_claw_weapon.h"
#include "util/random.h"

REGISTER(FrostClawEffect);
REGISTER(FrostClawIceEdge);

// ---- The claw

void FrostClawEffect::InitData(FrostClawWeapon& raised_by, bool IsCDTrigger) {
  weapon = raised_by;
  Begin(raised_by, true);
  OffsetPos = Position() + raised_by.data->Offset;
  durationDmg = MulCeil(raised_by.DurationDmgParam(), damage);
  pulse_ = {raised_by._dmgInterval};
  Spawn(Process(IsCDTrigger ? MulCeil(raised_by.FreezeEndDmgParam, damage) : damage, IsCDTrigger));
}

void FrostClawEffect::InitNotUpClaw(BaseWeapon& raised_by, int32_t dmg) {
  constexpr Vec2 kOffset{0, 0.2f};
  constexpr float kTooSmall = 2, kUsualRange = 2.12f;
  // Cleared because a reused claw could still refer to the frost claw weapon, and would then
  // freeze and shoot for a stranger.
  weapon = {};
  Begin(raised_by, false);
  // A range of 2 or less becomes 2.12, while 2.5 stays. The result is also the scale of the
  // figure, so it has to be settled before SetScale().
  if (range <= kTooSmall) range = kUsualRange;
  SetScale(range);
  OffsetPos = Position() + kOffset;
  Spawn(Process(dmg, false));
}

Task<> FrostClawEffect::Process(int32_t dmg, bool lasts) {
  _IsStartDurationDmg = false;
  hurt = HurtAttriData{};
  const float rising = PlaySpineAnim("star");
  co_await Wait(_dmgDelay);
  if (weapon) CenterEnemyExtraDmg();
  CastEnemyDamage(dmg, false);
  // The blow falls within the rise: with a "star" of 0.5 seconds and a delay of 0.2, it lands at
  // 0.2 and the next stage begins at 0.5.
  co_await Wait(rising - _dmgDelay);
  if (lasts) {
    _IsStartDurationDmg = true;
    PlaySpineAnim("loop", true);
    co_await Wait(duration);
  }
  co_await Wait(PlaySpineAnim("end"));
  // Lasting claws come from InitData() alone, so FrostClawEndTrigger() can use the weapon without
  // a test.
  if (lasts) FrostClawEndTrigger();
  DestoryThis();
}

void FrostClawEffect::CustomUpdate(float seconds) {
  if (_IsStartDurationDmg && pulse_.Tick(seconds)) CastEnemyDamage(durationDmg, true);
}

void FrostClawEffect::CenterEnemyExtraDmg() {
  // A CenterDmgRange of 2 with a _rangeModify of 0.25 gives 2.5. Each extra count strikes the same
  // circle once more, so a count of 2 makes three strikes.
  const float size = weapon->data->CenterDmgRange * (weapon->_rangeModify + 1);
  OverlapCircleDamage(OffsetPos, size, MulCeil(weapon->data->CenterRangeDmgParam, damage), {.hooks = true});
  for (int32_t i = 0; i < weapon->EnemyExtraDmgCount; ++i)
    OverlapCircleDamage(OffsetPos, size, MulCeil(weapon->CenterExtraDmgParam, damage), {.hooks = true});
}

void FrostClawEffect::CastEnemyDamage(int32_t dmg, bool IsNotShake) {
  hurt->IsHitNotShake = IsNotShake;
  for (IAtkable* victim : Around(OffsetPos, range)) {
    DamageEvent(*victim, dmg);
    // The freeze id is the switch for all three buffs in Freeze(): without it the other two are
    // not given either.
    if (weapon && weapon->FreezeBuffID > 0) Freeze(*victim);
  }
  if (!weapon || weapon->ShootIceDragonAmout < 1) return;
  // The chance is turned into whole percent and truncated, so 0.125 counts as 12 in 100. The roll
  // is made once for each blow or pulse, not for each victim.
  if (Utils::Probability(Trunc(weapon->ShootIceDragonProbability * 100), 100))
    ShootAtDifferentEnemies(weapon->ShootIceDragonAmout, &FrostClawWeapon::IceDragonShoot);
}

void FrostClawEffect::Freeze(IAtkable& victim) {
  // The longer duration has to be set before the buffs are given, so that this very freeze profits
  // from it.
  if (weapon->_FreezeBuffAddduration > 0)
    Prolong(victim, ActorAttribute::FreezeDurationUp, weapon->_FreezeBuffAddduration);
  for (int32_t buff : {weapon->FreezeBuffID, weapon->DmgBuffID, weapon->HpBuffID})
    Afflict(victim, buff, weapon.Get());
}

void FrostClawEffect::ShootAtDifferentEnemies(int32_t count, Shot shot) {
  if (count < 1) return;
  for (const IAtkable* target : Utils::NoRepeatRandom(count, InBattle<Targets>().visibleEnemyList)) {
    // A target exactly at the claw's position gives no direction; the shot then goes up.
    const Vec2 direction = Toward(Position(), target);
    (weapon.Get()->*shot)(direction == Vec2() ? kUp : direction, Position());
  }
}

void FrostClawEffect::FrostClawEndTrigger() {
  ShootAtDifferentEnemies(weapon->DisintegrateAmount, &FrostClawWeapon::IceEdgeShoot);
  // The new claw does not last, so it never comes here itself. A lasting one would call up the
  // next without end.
  if (weapon->IsTriggerFrostClaw) weapon->CreateFrostClaw(false, false);
}

// ---- The shard

void FrostClawIceEdge::InitIceEdge(FrostClawWeapon& fired_by, Vec2 direction, int32_t dmg, bool IsIceDragon) {
  weapon = fired_by;
  _IsIceDragon = IsIceDragon;
  const int32_t hits =
      IsIceDragon ? fired_by.NotUpIceDragonPassthroughAmount : fired_by.IceEdgePassthroughAmount;
  Launch(fired_by, direction, {.hits = Pierce::Count(hits), .sized = false, .jitter = true});
  // Written after Launch(), so that the damage handed in is what counts, whatever the launch has
  // set.
  damage = dmg;
  hurt = HurtAttriData{.IsHitNotShake = true};
}

void FrostClawIceEdge::AfterHit(IAtkable& victim, int32_t) {
  if (!_IsIceDragon) Afflict(victim, weapon->IceFreezeBuffID, weapon.Get());
}
