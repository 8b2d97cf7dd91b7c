/*
 * Plays out the ghosts' circular pulse and the chains from the wall. An Init method stores the
 * weapon and the damage, then spawns Process, which keeps the effect alive for its time and
 * finishes it. The pulse strikes once, shortly after it appears, while the chain strikes through
 * its contacts.
 */
#include "battle/weapons/summons/ghost_effects.h"

#include "battle/core/factors.h"
#include "battle/weapons/summons/ghost_summon_weapon.h"
#include "framework/constants.h"

REGISTER(GhostEffect);
REGISTER(GhostChain);

namespace {

constexpr float kAttackSeconds = 1;
constexpr float kPulseDelay = 0.2f;
constexpr float kChainGrowSeconds = 0.3f;
constexpr float kChainStartSize = 0.05f;

}  // namespace

void GhostEffect::InitAttack(GhostSummonWeapon& summoner, SummonItem& attacker, float size) {
  ghost = attacker;
  _dmg = summoner.damage();
  _probability = 0;
  Start(summoner, size, kAttackSeconds);
}

void GhostEffect::InitIceArea(GhostSummonWeapon& summoner, int32_t icedmg, float probability) {
  // Without a ghost, CastDmg can't take the area for a taunting attack and leaves its damage as
  // given.
  ghost = {};
  _dmg = icedmg;
  _probability = probability;
  Start(summoner, float(summoner.data->IceAreaDmgRange), PlaySpineAnim("appear"));
}

void GhostEffect::Start(GhostSummonWeapon& summoner, float size, float seconds) {
  weapon = summoner;
  Begin(summoner, false);
  range = size;
  duration = seconds;
  SetScale(size);
  Spawn(Process());
}

Task<> GhostEffect::Process() {
  co_await Wait(kPulseDelay);
  if (weapon) CastDmg();
  // The rest of the lifetime: an attack of 1 second strikes at 0.2 and stays another 0.8.
  co_await Wait(duration - kPulseDelay);
  Finish();
}

void GhostEffect::CastDmg() {
  // Asked at the moment of the strike, so a taunt that began or ended since the launch counts.
  const bool taunting = ghost && ghost->IsAttractEnemy;
  const int32_t dmg = taunting ? MulCeil(weapon->GhostAttractDmgParam, _dmg) : _dmg;
  for (IAtkable* victim : Around(Position(), range)) {
    // The freeze is tried before the damage, while the victim still lives.
    if (_probability > 0 && victim->Alive())
      Afflict(*victim, weapon->data->FreezeBuffID, weapon.Get(), _probability);
    DamageEvent(*victim, dmg);
  }
}

void GhostChain::InitData(GhostSummonWeapon& thrown_by, int32_t dmg, float angle) {
  weapon = thrown_by;
  _dmg = dmg;
  Begin(thrown_by, false);
  object().SetAngle(angle);
  object().SetLocalScale(kChainStartSize);
  engine::TweenScale(object(), {1, 1}, kChainGrowSeconds);
  Spawn(Process());
}

Task<> GhostChain::Process() {
  co_await Wait(weapon->data->ChainDuration);
  Finish();
}

void GhostChain::OnTriggerEnter(engine::Collider& other) {
  if (!IsInit || !weapon) return;
  // A touched ghost leaves ice and is not hurt. The return keeps it out of the enemy branch below.
  if (const auto* ghost = other.object().Find<SummonItem>()) return weapon->ShootIceArea(*ghost);
  IAtkable* victim = other.tag() == Const::EnemyTag ? other.object().Find<IAtkable>() : nullptr;
  if (!victim) return;
  DamageEvent(*victim, _dmg);
  Afflict(*victim, weapon->data->FreezeBuffID, weapon.Get());
}
