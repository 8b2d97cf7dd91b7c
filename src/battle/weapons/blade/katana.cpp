/*
 * Carries out the katana's slash, the warrior's soul and the soul's spikes as timed cuts. Each
 * InitData() goes through BeginCut(), which stores the weapon and the damage, and then starts
 * coroutines that wait and call a Hit(). LivingInside() picks the victims at the moment of the
 * cut, not when the entity appears. Results flow back to the weapon: a broken shield asks it for
 * blade lights, and a diving soul asks it for the spikes, which then run on their own.
 */
#include "battle/weapons/blade/katana.h"

#include "battle/actors/actor_base.h"
#include "battle/battle.h"
#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/projectiles/phases.h"
#include "battle/weapons/blade/katana_weapon.h"
#include "util/debugger.h"
#include "util/random.h"

REGISTER(Katana);
REGISTER(KatanaSwordSoul);
REGISTER(KatanaSwordSoulRange);

// ---- KatanaCut

void KatanaCut::BeginCut(KatanaWeapon& wielded, int32_t dmg) {
  weapon = wielded;
  Begin(wielded);
  damage = dmg;
  hurt = kNoPush;
}

// The list is complete before the caller deals its first blow, so a cut works on those who were
// inside at that moment.
Hits KatanaCut::LivingInside(const engine::Collider& shape) const {
  Hits living;
  for (IAtkable* victim : Inside(shape))
    if (victim->Alive()) living.Add(victim);
  return living;
}

// The step is taken by value so that it lives in the coroutine through the wait.
Task<> KatanaCut::RunAfter(float seconds, std::function<void()> step) {
  co_await Wait(seconds);
  step();
}

// ---- Katana

void Katana::InitData(KatanaWeapon& wielded) {
  // The bonuses are added before multiplying: 0.5 and 0.25 on an origin damage of 100 make 175,
  // not 187.
  BeginCut(wielded, MulTrunc(1 + wielded.dmgParam + wielded.KatanaAllDmgUpParam, wielded.origin_damage()));
  SetScale(wielded.KatanaRange());
  wielded.LogDamage("Dravel普通 伤害：", damage,
                    "= origin_damage * (1f + paramDmg + KatanaAllDmgUpParam) * role.Coefficient",
                    wielded.dmgParam);
  After(DmgDelay, [this] { Hit(); });
  After(DestroyTime, [this] { DestoryThis(); });
}

// The order matters. The freeze looks at the shield before BreakShield() can remove it, the shield
// breaks before the damage arrives, and the bleeding is applied before it is asked for, so a wound
// from this very cut already earns the bonus.
void Katana::Hit() {
  for (IAtkable* victim : LivingInside(*GetCollider2D())) {
    if (!victim->AsActor()) {  // a crate
      DamageEvent(*victim);
      continue;
    }
    ActorBase& actor = *victim->AsActor();
    if (weapon->KatanaShieldEnemyFreeze && actor.ShieldAmount > 0)
      Afflict(actor, weapon->KatanaShieldEnemyFreezeBuffID, weapon.Get());
    float cut = float(damage) + BreakShield(actor);
    Afflict(actor, weapon->BleedingBuffID, weapon.Get(), weapon->BleedingChance);
    // A value of 1.5 adds half the origin damage. Without the check for 0, the missing card would
    // take away a whole origin damage.
    if (weapon->KatanaBloodDmgUpParam != 0 && actor.buff.IsBleeding())
      cut += (weapon->KatanaBloodDmgUpParam - 1) * float(weapon->origin_damage());
    DamageEvent(actor, Ceil(cut));
  }
}

// A plain slash breaks only a shield's last layer. Layers that are left absorb the cut.
float Katana::BreakShield(ActorBase& victim) {
  if (victim.ShieldAmount < 1) return 0;
  const auto origin = float(weapon->origin_damage());
  const float for_any_break = weapon->KatanaShieldBrokenDmgUpFactor * origin;
  // The chance is rolled only with the card. Without it, or on a failed roll, a shield of two or
  // more layers stays whole and adds nothing.
  if (!weapon->KatanaShieldBrokenRangeDmg ||
      !Utils::Fight().Chance(weapon->KatanaShieldBrokenRangeDmgChance)) {
    if (victim.ShieldAmount > 1) return 0;
    victim.SetShildValue(-1);
    PlayEffect(weapon->KatanaShieldBrokenNormalEffectRes, {.at = victim.ActorPosCache});
    return for_any_break;
  }
  const int32_t layers = std::min(victim.ShieldAmount, weapon->KatanaShieldBrokenMaxCount);
  victim.SetShildValue(-layers);
  Utils::Debugger::Log("金刚力 破盾层数：" + std::to_string(layers));
  PlayEffect(weapon->KatanaShieldBrokenEffectRes, {.at = victim.ActorPosCache});
  weapon->SpawnShieldBrokenBullet(victim.ActorPosCache, layers);
  // The layers count twice, in the product and in the bonus. With origin damage 100, range factor
  // 0.5, three layers, 0.1 for each layer and 0.2 for all damage, the bonus is 0.5 and the result
  // 0.5 * 100 * 3 * 1.5 = 225, plus for_any_break.
  const float bonus =
      weapon->KatanaShieldBrokenDmgUpByAmountFactor * float(layers) + weapon->KatanaAllDmgUpParam;
  return weapon->KatanaShieldBrokenRangeDmgFactor * origin * float(layers) * (1 + bonus) + for_any_break;
}

void Katana::Explode(Vec2 at, int32_t layers) {
  Blast(at, ExporRange, weapon->Part(weapon->KatanaShieldBrokenRangeDmgFactor * float(layers)));
}

// ---- KatanaSwordSoul

void KatanaSwordSoul::InitData(KatanaWeapon& wielded, const Quarry& target) {
  BeginCut(wielded, wielded.Part(wielded.KatanaSwordLightFactor, wielded.KatanaAllDmgUpParam));
  wielded.LogDamage("武魂·斩 伤害：", damage,
                    "= origin_damage * KatanaSwordLightFactor *(1f + KatanaAllDmgUpParam) * role.Coefficient",
                    wielded.KatanaSwordLightFactor);
  ground_effect->object().SetActive(false);
  Spawn(Run(target));
}

// The quarry is passed by value because the coroutine outlives the call that started it.
Task<> KatanaSwordSoul::Run(Quarry target) {
  constexpr float kCrackClosesEarlier = 2;  // seconds
  // Checked just once. Later steps ask only for the target's place, so its death during the rise
  // does not stop the dive.
  if (!target.Get()) co_return DestoryThis();
  After(weapon->KatanaSoulDmgDelay, [this] { Hit(); });
  co_await Wait(PlaySpineAnim("1"));

  // The place is taken once, before the soul hangs in the air; a target that walks on can escape
  // the dive.
  object().SetPosition(target.Place());
  PlaySpineAnim("2");
  co_await Wait(weapon->KatanaSoulInAirTime);

  // These timers all start with the dive and run beside its animation, whose length does not shift
  // them.
  After(weapon->KatanaSoulDmgDelay, [this] { Hit(); });
  After(weapon->KatanaSoulExplosionDmgDelay, [this] { weapon->SpawnCallSoulRange(Position()); });
  After(weapon->GroundEffectDelay, [this] { Spawn(OpenCrack()); });
  After(weapon->CameraShakeDelay, [] { TheBattle().CameraShake(kHeavyBlowShake); });
  co_await Wait(PlaySpineAnim("3"));

  PlaySpineAnim("4", true);
  // Two rounds make 7.4 s of kneeling, and the crack starts to close after 5.4 s.
  const float kneels = kSpikeRound * float(weapon->KatanaSwordLightAmount);
  After(kneels - kCrackClosesEarlier, [this] { Spawn(CloseCrack()); });
  co_await Wait(kneels);
  DestoryThis();
}

// Not a coroutine itself: the crack is shown at the call, before its opening is played.
Task<> KatanaSwordSoul::OpenCrack() {
  ground_effect->object().SetActive(true);
  return Phases::Open(LifeOf(*this), ground_effect.Get(), {.start = "1", .loop = "2"});
}

Task<> KatanaSwordSoul::CloseCrack() {
  const Phases phases{.end = "3"};
  co_await Phases::Close(LifeOf(*this), ground_effect.Get(), phases);
  ground_effect->object().SetActive(false);
}

void KatanaSwordSoul::Hit() {
  for (IAtkable* victim : LivingInside(*GetCollider2D())) {
    // Noted before the damage, which may change the shield. The weapon is called once for each
    // shielded victim.
    const bool shielded = victim->AsActor() && victim->AsActor()->ShieldAmount > 0;
    DamageEvent(*victim);
    if (shielded) weapon->AddKatanaShieldDefenseBuff();
  }
}

// ---- KatanaSwordSoulRange

void KatanaSwordSoulRange::InitData(KatanaWeapon& wielded) {
  BeginCut(wielded, wielded.Part(wielded.KatanaSwordLightRangeFactor, wielded.KatanaAllDmgUpParam));
  wielded.LogDamage(
      "刀阵穿刺 伤害：", damage,
      "= origin_damage * KatanaSwordLightRangeFactor *(1f + KatanaAllDmgUpParam) * role.Coefficient",
      wielded.KatanaSwordLightRangeFactor);
  Spawn(LoopAnim(wielded.KatanaSwordLightAmount));
}

Task<> KatanaSwordSoulRange::LoopAnim(int32_t rounds) {
  for (int32_t round = 0; round < rounds; ++round) {
    // The delays run one after another, each from the cut before. The last wait fills the round up
    // to 3.7 s: delays of 0.3, 0.4 and 0.5 s leave 2.5 s. Their sum has to stay below the round.
    const double end = Now().game + kSpikeRound;
    // Cleared in each round, so an enemy that stays can be cut again in the next.
    ignore_target.clear();
    PlaySpineAnim("3");
    co_await Wait(dmg_delay_1);
    Hit(*col_1);
    co_await Wait(dmg_delay_2);
    Hit(*col_2);
    co_await Wait(dmg_delay_3);
    Hit(*col_3);
    co_await Wait(float(end - Now().game));
  }
  DestoryThis();
}

void KatanaSwordSoulRange::Hit(const engine::Collider& shape) {
  for (IAtkable* victim : LivingInside(shape)) {
    if (std::ranges::any_of(ignore_target, [&](const auto& cut) { return cut.Get() == victim; })) continue;
    ignore_target.push_back(victim);
    DamageEvent(*victim);
  }
}
