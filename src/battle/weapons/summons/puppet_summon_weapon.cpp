/*
 * Keeps puppets standing on the field and turns what happens to them into attacks. Cast() launches
 * a volley whose Summon() tasks end in SummonArrives(), which lists the new puppet. From then on a
 * puppet's wounds come in through OnTakeDmg() and its end through SummonDied(), and both can start
 * a series of wind blades. OnPick() sets values that these later calls read, though a healing
 * card, or a formation picked by hand, acts at once. CustomUpdate() times the formations and
 * strings a chain once enough puppets have arrived.
 */
#include "battle/weapons/summons/puppet_summon_weapon.h"

#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/units/hero.h"
#include "battle/weapons/other_heroes.h"
#include "battle/weapons/summons/puppet_effects.h"
#include "battle/weapons/wind/wind_blade_bullet.h"
#include "util/random.h"

REGISTER(PuppetData);
REGISTER(PuppetSummonWeapon);

namespace Skill = Const::SkillType;

namespace {

constexpr float kShootInterval = 0.15f;
constexpr float kShortestPose = 1;  // seconds; by then the first puppet has arrived

}  // namespace

void PuppetSummonWeapon::OnLevel() { interval = kShootInterval; }

// The base goes first because it loads the summon row and the cap. Values from `data` are assigned
// here while picks add to them, so equipping has to come before the picks.
void PuppetSummonWeapon::OnEquip() {
  SummonBaseWeapon::OnEquip();
  PuppetAttractInterVal = data->AttractInterval;
  PuppetAttractAmount = data->EnemyAmount;
  PuppetBabyMaxAmount = data->PuppetBabyMaxAmount + Trunc(Gem(Skill::PuppetBodyguard_Gem));
  dmgParam += Gem(Skill::PuppetDmgUp_Gem);
  _hpAddition += Gem(Skill::PuppetHpMaxUp_Gem);
  StopMoveBuffDuration += Gem(Skill::PuppetFormation_Gem);
  WindBladeAddProb += Gem(Skill::PuppetShootWindBlade_Gem);
  AtkDownParam += Gem(Skill::PuppetEnemyAtkDown_Gem);
  ChainDmgAddParam += Gem(Skill::PuppetFormationDmgUp_Gem);
}

void PuppetSummonWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::PuppetDmgUp:
      dmgParam += p[1];
      break;
    case Skill::PuppetExtraShoot:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      _hpAddition += p[3];
      break;
    case Skill::PuppetShootWindBlade:
      ShootWindBladeProbability = p[1] + WindBladeAddProb;
      // A second pick adds blades but replaces the factor: {2, 0.5} and a card with 1 and 0.6 give
      // {3, 0.6}. Blades on a puppet's death or a baby's end stack the same way.
      when_hit_ = {when_hit_.amount + p.n(2), p[5]};
      break;
    case Skill::PuppetBodyguard:
      HitEnemyAmount = p.n(1);
      break;
    case Skill::PuppetHpRecover:
      HealSummons(p[1]);
      break;
    case Skill::PuppetAttractAmountUp:
      PuppetAttractAmount += p.n(1);
      break;
    case Skill::PuppetWindBladeUp:
      when_dead_ = {when_dead_.amount + p.n(1), p[5]};
      break;
    case Skill::PuppetBabyDead:
      when_baby_ends_ = {when_baby_ends_.amount + p.n(1), p[5]};
      break;
    case Skill::PuppetWindBladeDmgUp:
      when_hit_.factor += p[1];
      break;
    case Skill::PuppetAttractDmgUp:
      dmgParam += p[1];
      PuppetAttractAmount += p.n(2);
      break;
    case Skill::PuppetWindBladePassthUp:
      EffectpassthroughAmout += p.n(1);
      break;
    case Skill::PuppetTowRangeDmg:
      TowDmgParam += p[5];
      break;
    case Skill::PuppetFireRangeDmg:
      FireBuffProbability += p[1];
      FireDmgParam = p[5];
      // Template and blast are read when a puppet arrives, so those already standing keep their
      // look.
      PuppetResName = data->PuppetFireResName;
      break;
    case Skill::PuppetFormation:
      chain_.period = p[1];
      // CreateChainPuppet() uses this count as an index bound for PuppetPosList: a card asking for
      // 5 with 3 places listed gives 3.
      ChainSummonAmount = std::min(p.n(2), int32_t(data->PuppetPosList.size()));
      ChainDmgParam = p[5] + ChainDmgAddParam;
      // A pick by hand gets its first formation now instead of after a full period.
      if (p.byHand) CreateChainPuppet();
      break;
    case Skill::PuppetDizzyDmgUp:
      dizzyEnemyDmgAddParam += p[1];
      break;
    case Skill::PuppetAmountMaxUp:
      _SummonAmount += p.n(1);
      break;
    case Skill::PuppetEnemyAtkDown:
      IsPuppetDeadStayDebris = true;
      break;
    case Skill::PuppetAtkRangeUp:
      TriggerRangeRate += p[1];
      break;
    case Skill::PuppetCoolDown:
      SetCoolDown(p[1]);
      break;
  }
}

// A higher cap helps only when the present one is reached, and babies need another hero to go to.
bool PuppetSummonWeapon::CardHelps(int32_t type) const {
  if (type == Skill::PuppetAmountMaxUp) return FieldIsFull();
  return type != Skill::PuppetBodyguard || !OtherHeroes(*this).empty();
}

// ---- Summoning

// The hero holds the strings until the last puppet is gone, or until it is time for the next.
Task<> PuppetSummonWeapon::Cast() {
  co_await Act("atk1");
  Launch();
  RestartCooldown();
  PlayLoop("atk2");
  // `summons` can still be empty until the first puppet arrives, and the wait below would then end
  // at once. A cooldown of 0.8 shortens this pause to 0.8 seconds.
  co_await Delay(std::min(kShortestPose, RealCoolDown()));
  co_await Until([this] { return summons.empty() || (_curCooldown >= RealCoolDown() && CanLaunch()); });
  if (summons.empty()) co_await Act("atk3");
}

Task<> PuppetSummonWeapon::Fire() {
  // Each shot runs its own Summon() task, so the arrival delays overlap instead of adding up.
  return Volley([this](int32_t) { Spawn(Summon(data->PuppetSummmonResName, data->PuppetSummmonDealy)); });
}

void PuppetSummonWeapon::SummonArrives(Vec2 at) {
  // Reached both from Summon() and directly from CreateChainPuppet(). The set-up lists the puppet
  // in `summons`, which makes it count towards the cap, and in ChainSummons while formations are
  // on, whichever way it came.
  CrateSummonEntity(at, PuppetResName, [this](SummonItem& puppet) {
    if (chain_.period > 0) ChainSummons.push_back(puppet);
    summons.push_back(puppet);
    puppet.IsAttractEnemy = true;
    if (FireDmgParam > 0) PuppetFireDmg(puppet);
  });
}

void PuppetSummonWeapon::PuppetFireDmg(SummonItem& puppet) {
  // The scale is a diameter, the strike takes a radius: a range of 1.5 is drawn at 3.
  const float size = 2 * data->FireDmgRange;
  PlayEffect(data->FireBurstResName, {.at = puppet.WPosition(), .scale = Vec2{size, size}});
  StrikeAround(puppet, data->FireDmgRange, MulCeil(FireDmgParam, puppet.Atk()));
}

// ---- Striking back

void PuppetSummonWeapon::OnTakeDmg(SummonItem& puppet, ActorBase& attacker) {
  PlayEffect(data->PuppetHitResName, {.at = attacker.ActorPosCache});
  if (Utils::Fight().Chance(ShootWindBladeProbability)) PuppetShootWindBlade(puppet, when_hit_);
  // The puppet's attack is the base of the counter, with the bonus against a stunned attacker
  // worked in by Against().
  const int32_t dmg = Against(attacker, BuffType::Vertigo, dizzyEnemyDmgAddParam, puppet.Atk());
  attacker.TakeDamage(puppet, dmg, this, PopTextType::None);
  if (attacker.Alive()) Afflict(attacker, data->FireBuffID, this, FireBuffProbability);
  // With babies off the count stays untouched. With HitEnemyAmount 3, the first two strikes leave
  // it at 1 and 2, and the third resets it and sends a baby. The reset holds even if
  // ShootPuppetBaby() finds no room or no hero.
  if (HitEnemyAmount < 1 || ++_curHitEnemyAmount < HitEnemyAmount) return;
  _curHitEnemyAmount = 0;
  ShootPuppetBaby();
}

void PuppetSummonWeapon::SummonDied(SummonItem& puppet) {
  PuppetShootWindBlade(puppet, when_dead_);
  if (!IsPuppetDeadStayDebris) return;
  Emit<PuppetEffect>(data->PuppetDebrisResName, puppet.HeadPos(),
                     [this](PuppetEffect& debris) { debris.InitDebris(*this); });
}

void PuppetSummonWeapon::PuppetShootWindBlade(const SummonItem& puppet, Blades blades) {
  // A factor of 0 means that no card has enabled blades for this occasion.
  if (blades.factor <= 0) return;
  // Position and damage are taken now and passed by value, because the series may outlast the
  // puppet, above all when its death started it.
  Spawn(ShootWindBlades(blades.amount, puppet.HeadPos(), MulCeil(blades.factor, puppet.Atk())));
}

// Every blade picks its own target, so a series can spread over several enemies. At an interval of
// 0.15, three blades leave at 0, 0.15 and 0.3 seconds.
Task<> PuppetSummonWeapon::ShootWindBlades(int32_t amount, Vec2 from, int32_t dmg) {
  for (int32_t i = 0; i < amount; ++i) {
    const IAtkable* target = RandomEnemy(dmg);
    const Vec2 direction = target ? Toward(from, target) : Scatter(0);
    Emit<WindBladeBullet>(data->WindbladeResName, from, [=, this](auto& blade) {
      blade.InitPuppetWindBlade(*this, direction, dmg, data->WindBladePassAmount + Passthrough());
    });
    co_await Delay(interval);
  }
}

// ---- Babies

void PuppetSummonWeapon::ShootPuppetBaby() {
  // Babies that are gone leave empty references, which would otherwise use up the limit.
  std::erase_if(PuppetBabys, [](const auto& baby) { return !baby; });
  if (int32_t(PuppetBabys.size()) >= PuppetBabyMaxAmount) return;
  const Ref<Hero> hero = RandomOtherHero(*this);
  if (!hero) return;
  Emit<PuppetEffect>(data->PuppetBabyResName, hero->WPosition(), [this, hero](PuppetEffect& baby) {
    baby.InitBaby(*this, hero.Get());
    PuppetBabys.push_back(baby);
  });
}

// All living puppets fire, each with its own attack value.
void PuppetSummonWeapon::PuppetbabyDeadShootWind() {
  for (const auto& puppet : summons)
    if (puppet) PuppetShootWindBlade(*puppet, when_baby_ends_);
}

// ---- The chain

void PuppetSummonWeapon::CustomUpdate() {
  if (chain_.period <= 0) return;
  if (chain_.Tick(Now().step)) CreateChainPuppet();
  // Checked on every update rather than right after creation, since the puppets enter ChainSummons
  // only when their set-up has run.
  if (IsWaitShootChain && int32_t(ChainSummons.size()) >= ChainSummonAmount) ShootPuppetChain();
}

void PuppetSummonWeapon::CreateChainPuppet() {
  IsWaitShootChain = true;
  // Puppets of the last period must not count towards this formation. The new ones skip both the
  // cap and the delay of Summon().
  ChainSummons.clear();
  for (int32_t i = 0; i < ChainSummonAmount; ++i) {
    const Vec2 place = data->PuppetPosList[size_t(i)];
    PlayEffect(data->PuppetSummmonResName, {.at = place});
    SummonArrives(place);
  }
}

void PuppetSummonWeapon::ShootPuppetChain() {
  // Cleared first, or the next update would string the same puppets again.
  IsWaitShootChain = false;
  // The damage comes from what a puppet summoned now would have, not from the attack of those in
  // the chain.
  const int32_t dmg = MulCeil(ChainDmgParam, SummonAtk());
  Emit<PuppetChain>(data->PuppetChainResName, data->PuppetChainPos,
                    [=, this](PuppetChain& chain) { chain.InitData(*this, dmg, ChainSummons); });
}
