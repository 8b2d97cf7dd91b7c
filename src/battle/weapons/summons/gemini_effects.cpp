/*
 * Moves the gemini weapon's four entities and deals their hits. Bullet and tornado feed on each
 * other's debuffs: the bullet consumes AtkDown and lays SpeedDown, the tornado does the reverse,
 * and what Consume returns raises the damage of that hit. The energy ball may lay both, and the
 * baby stacks buffs on a hero. Damage is fixed when an entity starts, while debuffs and card
 * effects are looked up in the weapon at each hit.
 */
#include "battle/weapons/summons/gemini_effects.h"

#include "battle/core/factors.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/weapons/summons/gemini_weapon.h"
#include "engine/ui/graphic.h"
#include "util/random.h"

REGISTER(HateEffect);
REGISTER(GoodFaithEffect);
REGISTER(EnergyBall);
REGISTER(AngelBaby);

// ---- Hate bullet

void HateEffect::InitHate(GeminiWeapon& fired_by, Vec2 direction, int32_t dmg, bool extra) {
  weapon = fired_by;
  realDmg = dmg;
  _IsNotUpHate = extra;
  IsSearchNewEnemy = false;
  Launch(fired_by, direction, {.sized = false});
}

Vec2 HateEffect::Movement(float seconds) {
  constexpr float kAnywhere = 100;
  // Reading the flag also clears it, so a hit leads to one search, made in the next move. The
  // enemy just hit is passed along so that the bullet can look for another.
  if (std::exchange(IsSearchNewEnemy, false)) {
    IAtkable* next = InBattle<Targets>().GetNewTarget(kAnywhere, Position(), last_hit_.Get());
    Targets::ComputeEnemyExpectHp(next, realDmg);
    if (next) TurnTo(Toward(Position(), next));
  }
  return Dart::Movement(seconds);
}

void HateEffect::HitEvent(IAtkable& victim) {
  // Leaving before Consume keeps an extra bullet from releasing further ones, so the chain ends
  // with it.
  if (_IsNotUpHate) return DamageEvent(victim, realDmg);
  const float consumed = weapon->Consume(weapon->AtkDown, victim);
  if (consumed > 0) weapon->ShootNotUpHate(Position());
  // With 0.5 consumed, no double bonus and a realDmg of 101, the hit is 151.5, rounded up to 152.
  DamageEvent(victim, MulCeil(1 + consumed + weapon->DoubleBonus(victim), realDmg));
  IsSearchNewEnemy = weapon->IsAgainSearchEnemy;
  last_hit_ = victim;
  if (FirstHit()) weapon->CreateFrostClaw();
  weapon->Lay(weapon->SpeedDown, victim);
}

// ---- Tornado

void GoodFaithEffect::InitGoodFaith(GeminiWeapon& sent_by, int32_t dmg) {
  weapon = sent_by;
  Begin(sent_by, false);
  realDmg = dmg;
  range = sent_by.ExplodeRange();
  duration = sent_by.data->GoodFaithDuration;
  _speed = sent_by.data->GoodFaithSpeed;
  pulse_ = {sent_by.data->GoodFaithDmgInterval};
  SetScale(range);
  // The first hit falls at once; later ones wait for the ticker.
  TornadoDmg();
  walk_.Restart(Position(), sent_by.AttackType());
}

void GoodFaithEffect::CustomUpdate(float seconds) {
  duration -= seconds;
  if (duration < 0) return Finish();
  walk_.Step(object(), speed() * seconds, pulse_.elapsed < seconds);
  if (pulse_.Tick(seconds)) TornadoDmg();
}

void GoodFaithEffect::TornadoDmg() {
  for (IAtkable* victim : Around(Position(), range)) {
    const float consumed = weapon->Consume(weapon->SpeedDown, *victim);
    DamageEvent(*victim, MulCeil(1 + consumed + weapon->DoubleBonus(*victim), realDmg));
    weapon->Lay(weapon->AtkDown, *victim);
  }
}

// ---- Energy ball

void EnergyBall::InitBall(GeminiWeapon& sent_by, int32_t dmg, float debuff_chance, bool IsRight) {
  weapon = sent_by;
  Begin(sent_by, false);
  realDmg = dmg;
  _AddDoubleBuffProb = debuff_chance;
  range = sent_by.data->EnergyBallDmgRange;
  _speed = sent_by.data->EnergyBallSpeed;
  pulse_ = {sent_by.data->EnergyBallDmgInterval};
  Dir = {IsRight ? -1.0f : 1.0f, 0};
  SetScale(range);
}

void EnergyBall::CustomUpdate(float seconds) {
  object().SetPosition(Position() + Dir * (speed() * seconds));
  // The limit holds on both sides, so a ball must start within it: with MaxX 8, one placed at x 9
  // would end in its first step without hurting anybody.
  if (std::abs(Position().x) >= MaxX) return Finish();
  if (!pulse_.Tick(seconds)) return;
  for (IAtkable* victim : Around(Position(), range)) {
    DamageEvent(*victim, realDmg);
    // Those killed by this hit get no debuff, and a single roll decides about both.
    if (victim->IsDead || !Utils::Fight().Chance(_AddDoubleBuffProb)) continue;
    Afflict(*victim, weapon->AtkDown.id, weapon.Get());
    Afflict(*victim, weapon->SpeedDown.id, weapon.Get());
  }
}

// ---- Angel baby

void AngelBaby::InitBaby(GeminiWeapon& sent_by, Ref<Hero> served) {
  weapon = sent_by;
  hero = served;
  curAmount = 0;
  // This counts the first stack and must come before Stay, whose loop would end at once with a
  // count of 0.
  UpdateBabyAmount();
  Spawn(Stay(sent_by.data->AngelBabyDuration));
}

Task<> AngelBaby::Stay(float period) {
  // A stack added during a wait raises the count that the loop tests, so three stacks with a
  // period of 10 keep the baby for 30 seconds.
  for (; curAmount > 0; --curAmount) co_await Wait(period);
  Finish();
}

void AngelBaby::UpdateBabyAmount() {
  // The count rises even beyond the limit: with a limit of 3, a fourth call adds a period to the
  // stay but no buff, and the label still shows 3.
  if (++curAmount > weapon->AngelDollMaxAmount || !hero) return;
  Bless(weapon->data->AngleBabyBuffID);
  if (weapon->IsAngelBless) AddAngelBless();
  if (Amount) Amount->text = std::to_string(curAmount);
}

void AngelBaby::AddAngelBless() {
  if (!hero) return;
  Bless(weapon->data->CDCutDownBuffID);
  Bless(weapon->data->AtkUpBuffID);
}

// The buffs outlast the baby, so a new one may find as many stacks as the cards allow. Then it only renews
// them.
void AngelBaby::Bless(int32_t buff) {
  BuffData* held = hero->buff.GetTargetBuff(buff);
  if (held && held->CurOverlayTimes >= weapon->AngelDollMaxAmount) return held->ResetEndTime();
  Afflict(*hero, buff, weapon.Get());
}
