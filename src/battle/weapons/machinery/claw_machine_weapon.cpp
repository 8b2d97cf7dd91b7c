/*
 * Fire() picks the nearest enemies once and sends claws at them in passes, while cards and gems
 * only change the numbers that the claws read back from this weapon. claws_ remembers the claws on
 * the field, so that Carries() can tell a claw whether an enemy is already held. The super catch
 * runs beside the launches on its own timer and, for a while, multiplies the claws and shifts the
 * cooldown.
 */
#include "battle/weapons/machinery/claw_machine_weapon.h"

#include "battle/actors/actor_base.h"
#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/scene/targets.h"
#include "battle/weapons/machinery/claw_machine_bullet.h"

REGISTER(ClawMachineWeapon);

namespace Skill = Const::SkillType;

void ClawMachineWeapon::OnEquip() {
  dmgParam += Gem(Skill::GemClawMachineDmgUp);
  SuperCatchDuration += Gem(Skill::GemClawMachineSuperCatchDuration);
  // Gems for chance, range and distance scale the template's value: a chance of 0.5 with a gem of
  // 0.2 becomes 0.6.
  CatchChance *= 1 + Gem(Skill::GemClawMachineCatchChance);
  CatchNum += Trunc(Gem(Skill::GemClawMachineCatchAmount));
  SuperCatchCD += Gem(Skill::GemClawMachineSuperCatchCD);
  CatchRange *= 1 + Gem(Skill::GemClawMachineCatchRange);
  MoveDis *= 1 + Gem(Skill::GemClawMachineMoveDis);
}

void ClawMachineWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::ClawMachineDmgUp:
      dmgParam += p[1];
      break;
    case Skill::ClawMachineAmount:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::ClawMachineCatchAOE:
      // The factor is replaced, not summed; the separate Param is what grows with further cards.
      ClawMachineCatchAOEDmgFactor = p[5];
      break;
    case Skill::ClawMachineDropSlow:
      ClawMachineDropSlow = true;
      dmgParam += p[1];
      break;
    case Skill::ClawMachineCatchLimit:
      dmgParam += p[1];
      CatchNum += p.n(2);
      break;
    case Skill::ClawMachineHitBack:
      beatBackPower += p[1];
      CatchNum += p.n(2);
      break;
    case Skill::ClawMachineCatchAOEDmgUp:
      ClawMachineCatchAOEDmgParam += p[1];
      break;
    case Skill::ClawMachineDmgDeep:
      hitBuffs.Add(ClawMachineDmgDeepBuffId);
      break;
    case Skill::ClawMachineDropAOE:
      ClawMachineDropAOEDmgFactor = p[5];
      break;
    case Skill::ClawMachineSpeedCD:
      MoveSpeed *= 1 + p[1];
      SetCoolDown(p[2]);
      break;
    case Skill::ClawMachineMoveDis:
      MoveDis *= 1 + p[1];
      break;
    case Skill::ClawMachineCatchUp:
      // Repeated picks compound: two of 0.2 make the range 1.44 times as large.
      CatchRange *= 1 + p[1];
      CatchChance *= 1 + p[2];
      CatchNum += p.n(3);
      break;
    case Skill::ClawMachineCatchAgain:
      CatchTimes += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::ClawMachineSuperCatch:
      ClawMachineSuperCatchCoolDown = p[1];
      ClawMachineSuperCatchAmountMult = p.n(2);
      // A further pick only renews the two numbers above; a second timer would make super catches
      // overlap.
      if (std::exchange(super_catch_chosen_, true)) break;
      // The period is at least the duration: a cooldown of 8 with a duration of 10 gives 10.
      Repeat([this] { return std::max(SuperCatchCD, SuperCatchDuration); }, p.byHand,
             [this] { Spawn(SuperCatch()); });
      break;
    case Skill::ClawMachineCatchBlood:
      hitBuffs.Add(ClawMachineCatchBloodBuffId);
      break;
    case Skill::ClawMachineNoCatchSlow:
      ClawMachineNoCatchSlow = true;
      break;
    case Skill::ClawMachineCatchDeadBomb:
      ClawMachineCatchDeadBombDmgFactor = p[5];
      break;
    case Skill::ClawMachineTriggerRange:
      TriggerRangeRate += p[1];
      break;
    case Skill::ClawMachineCD:
      SetCoolDown(p[1]);
      break;
  }
}

Task<> ClawMachineWeapon::Fire() {
  // The counts are fixed for the whole launch. With an amount of 2, a multiplier of 3 and 2
  // passes, 6 claws per pass ask for 12 targets.
  const int32_t claws = Amount() * (ClawMachineSuperCatch ? ClawMachineSuperCatchAmountMult : 1);
  const int32_t passes = CatchTimes;
  const TargetList& nearest = InBattle<Targets>().GetNearestEnemyList(claws * passes, AttackType(), damage());
  // Copied into life references, because enemies can die during the waits below.
  const std::vector<LifeRef<IAtkable>> targets(nearest.begin(), nearest.end());
  // It runs on across the passes, so the second pass continues down the list instead of starting
  // again at the nearest.
  size_t next = 0;
  for (int32_t pass = 0; pass < passes; ++pass) {
    for (int32_t i = 0; i < claws && next < targets.size(); ++i) {
      const IAtkable* target = targets[next++].Get();
      // A target that is gone uses up its claw but costs no delay.
      if (!target) continue;
      Emit<ClawMachineBullet>(ResName(), target->ActorPosCache, [this](auto& claw) {
        // Lapsed references are cleared at each new claw, which keeps the list from growing
        // through the battle.
        std::erase_if(claws_, [](const auto& earlier) { return !earlier; });
        claws_.push_back(claw);
        claw.InitData(*this);
      });
      co_await Delay(every_claw_interval);
    }
    co_await Delay(interval);
  }
}

// Asked before a grab and during a fall, so that two claws do not pull at one enemy.
bool ClawMachineWeapon::Carries(const Enemy& enemy) const {
  return std::ranges::any_of(claws_, [&](const auto& claw) { return claw && claw->Carries(enemy); });
}

void ClawMachineWeapon::SpawnBomb(Vec2 at) {
  if (ClawMachineCatchDeadBombDmgFactor <= 0) return;
  Emit<ClawMachineBomb>(ClawMachineBombRes, at, [this](auto& bomb) {
    bomb.InitData(*this, Part(ClawMachineCatchDeadBombDmgFactor));
  });
}

Task<> ClawMachineWeapon::SuperCatch() {
  PlayEffect(SuperCatchReleaseRes, {.at = owner()->WPosition(), .autoReturn = false},
             [seconds = SuperCatchDuration](Effect& aura) { aura.AutoReturnPool(seconds); });
  // Kept in a local because a card picked during the wait may change the member, and exactly the
  // amount applied must be taken back. With -0.3 applied, returning a new -0.5 would leave 0.2
  // behind.
  const float change = ClawMachineSuperCatchCoolDown;
  ClawMachineSuperCatch = true;
  SetCoolDown(change);
  co_await Delay(SuperCatchDuration);
  SetCoolDown(-change);
  ClawMachineSuperCatch = false;
}
