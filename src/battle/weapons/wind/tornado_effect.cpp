/*
 * Runs a tornado from InitTornado() to Dissolve(): in each frame it ages, walks if it was
 * launched, hurts when the pulse is due and pulls enemies in. A launched one strikes its eye, then
 * its whole circle, and afflicts only those who survive. A great one deals a single scaled blow
 * per pulse. The numbers for eye, burns, blades and pull are read from the weapon as they are
 * needed.
 */
#include "battle/weapons/wind/tornado_effect.h"

#include "battle/actors/actor_base.h"
#include "battle/core/chance.h"
#include "battle/core/factors.h"
#include "battle/weapons/wind/tornado_weapon.h"
#include "util/random.h"

REGISTER(TornadoEffect);

void TornadoEffect::InitTornado(TornadoWeapon& raised_by, bool launched) {
  // Weapon and kind come first, because Diameter() and TornadoDmg() read them further down.
  weapon = raised_by;
  IsCDTornado = launched;
  Begin(raised_by, false);
  SetScale(Diameter());
  pulse_ = {raised_by._dmgInterval};
  TornadoDmg();
  if (launched) walk_.Restart(Position(), raised_by.AttackType());
}

float TornadoEffect::Diameter() const {
  // A range of 2.6 at a scale of 2 gives a great tornado 6, rounded up from 5.2.
  return IsCDTornado ? range : std::ceil(range * weapon->data->TornadoScale);
}

void TornadoEffect::CustomUpdate(float seconds) {
  duration -= seconds;
  if (duration < kFrameRounding) return Dissolve();
  if (IsCDTornado) walk_.Step(object(), speed() * seconds, pulse_.elapsed < seconds);
  if (pulse_.Tick(seconds)) TornadoDmg();
  // The pull goes by the plain range for both kinds: with range 4 and TowRate 0.9 it spans 3.6,
  // even where a great tornado hurts across 8.
  for (IAtkable* victim : Around(Position(), range * weapon->data->TowRate))
    Tow(victim, Position(), weapon->TornadoTraction(), seconds);
}

void TornadoEffect::TornadoDmg() {
  if (!IsCDTornado) return CastDamageOnce(Diameter(), MulCeil(weapon->TornadoGatherDmgParam, damage));
  // Enemies in the eye take this blow and the one of the whole circle below.
  if (const float eye = weapon->TornadoCenterDmgRangeRate; eye > 0)
    CastDamageOnce(eye * range, MulCeil(weapon->TornadoCenterRangeDmgParam, damage));
  Hits survivors;
  for (IAtkable* victim : Around(Position(), range)) {
    DamageEvent(*victim);
    if (victim->Alive()) survivors.Add(victim);
  }
  AfflictSurvivors(survivors);
  if (weapon->TornadoLightningDmgParam > 0 && !survivors.empty()) ThrowBlade(survivors);
}

void TornadoEffect::AfflictSurvivors(const Hits& survivors) {
  int32_t spreading = 0;   // the id of a burn
  Ref<BaseWeapon> lit_by;  // it burns everywhere as hot as it did there
  for (IAtkable* victim : survivors) {
    if (RollsPercent(weapon->DmgFreezeProbability)) Afflict(*victim, weapon->DmgFreezeBuffID, weapon.Get());
    const ActorBase* actor = victim->AsActor();
    const BuffData* burn = actor ? actor->buff.GetCacheBuff(BuffType::Burn) : nullptr;
    // Every burning survivor rolls for itself, and the last success decides which burn spreads.
    // Spreading waits until the loop is over, so enemies set alight now do not roll in this pass.
    if (!burn || !RollsPercent(weapon->FireBuffDiffProb)) continue;
    spreading = actor->buff.getBurnBuffID();
    lit_by = burn->parentWeapon;
  }
  if (spreading == 0) return;
  BaseWeapon* source = lit_by ? lit_by.Get() : weapon.Get();
  for (IAtkable* victim : Around(Position(), range > 0 ? range : 1)) Afflict(*victim, spreading, source);
}

void TornadoEffect::ThrowBlade(const Hits& survivors) {
  // Needs at least one survivor, which TornadoDmg() has checked.
  const IAtkable* target = survivors.begin()[Utils::RandomButLast(survivors.size())];
  const Vec2 direction = Toward(Position(), target);
  weapon->ShootWindBlade(MulCeil(weapon->TornadoLightningDmgParam, damage),
                         direction == Vec2() ? kUp : direction, Position());
}

void TornadoEffect::Dissolve() {
  // Only a launched tornado leaves a great one, so the chain ends there; the ring of blades
  // follows both.
  if (IsCDTornado && weapon->TornadoGatherDmgParam > 0) weapon->ShootBigTornado(Position());
  weapon->ShootMusicalNote(Position());
  DestoryThis();
}
