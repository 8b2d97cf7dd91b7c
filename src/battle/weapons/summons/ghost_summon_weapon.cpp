/*
 * Brings ghosts onto the field and handles what they leave. Fire and the opening both go through
 * StartShoot, which spawns one summoning per ghost; SummonArrives then creates the ghost and
 * enters it in summons. A death leads to ice and small ghosts, while the chains run on a timer of
 * their own. The factors set by cards start at zero, which keeps their effects switched off.
 */
#include "battle/weapons/summons/ghost_summon_weapon.h"

#include "battle/battle.h"
#include "battle/core/factors.h"
#include "battle/scene/fight_save.h"
#include "battle/units/wall.h"
#include "battle/weapons/summons/ghost_effects.h"

REGISTER(GhostData);
REGISTER(GhostSummonWeapon);

namespace Skill = Const::SkillType;

namespace {

constexpr float kShootInterval = 0.3f;
constexpr float kOpeningDelay = 0.5f;  // by then the hero's studies have been applied
constexpr float kTauntSeconds = 2;
constexpr float kChainAngles[] = {15, -15};
// Small ghosts
constexpr float kSmallOffset = 1.25f, kSmallMaxX = 3, kSmallLifeRate = 0.5f;

}  // namespace

void GhostSummonWeapon::OnLevel() {
  _amount = std::max(data->StartAmount, 1);
  interval = kShootInterval;
}

void GhostSummonWeapon::OnEquip() {
  SummonBaseWeapon::OnEquip();
  GhostAttractAmount = data->EnemyAmount;
  dmgParam += Gem(Skill::GhostDmgUp_Gem);
  EffectAmount += Trunc(Gem(Skill::GhostExtraShoot_Gem));
  _hpAddition += Gem(Skill::GhostMaxHpUp_Gem);
  AddAttractBaseDuration += Gem(Skill::GhostAttractDurationUp_Gem);
  // A restored battle must not receive its opening ghosts a second time.
  if (!InBattle<FightSave>().Restoring()) Spawn(OpeningGhosts());
}

void GhostSummonWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::GhostDmgUp:
      dmgParam += p[1];
      break;
    case Skill::GhostExtraShoot:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      _hpAddition += p[3];
      break;
    case Skill::GhostDmgDiffuse:
      DiffuseDmgParam += p[5];
      GhostAttractDmgParam += p[5];
      break;
    case Skill::GhostIceArena:
      IceAreaDmgParam += p[5];
      IceAreaFreezeProbability += p[1];
      break;
    case Skill::GhostHpRecover:
      HealSummons(p[1]);
      break;
    case Skill::GhostAttractDurationUp:
      GhostAttractDurationRate += p[1];
      break;
    case Skill::GhostAttractDmgUp:
      GhostAttractDmgParam += p[1];
      break;
    case Skill::GhostIceArenaDmgUp:
      IceAreaDmgParam += p[1];
      break;
    case Skill::GhostAttractDmgDurationUp:
      GhostAttractDmgUp = true;
      break;
    case Skill::GhostFastDmgUp:
      dmgParam += p[1];
      CDCutDownParam += p[2];
      break;
    case Skill::GhostAttractAmountUp:
      GhostAttractAmount += p.n(1);
      break;
    case Skill::GhostFission:
      GhostdivisionAmount += p.n(1);
      GhostResName = data->SecondGhostResName;
      break;
    case Skill::GhostDurtionUp:
      effectExistTimeRate += p[1];
      break;
    case Skill::GhostChain:
      ChainDmgParam += p[5];
      if (p.byHand) ShootGhostChain();
      // Starts the timer just when the interval goes from zero to a positive value. If a first
      // pick gives 10 and a second 8, the second merely changes the wait, because the timer reads
      // ChainInterval anew.
      if (std::exchange(ChainInterval, p[1]) <= 0 && ChainInterval > 0)
        Repeat([this] { return ChainInterval; }, false, [this] { ShootGhostChain(); });
      break;
    case Skill::GhostMaxHpUp:
      _hpAddition += p[1];
      break;
    case Skill::GhostAmountUp:
      _SummonAmount += p.n(1);
      break;
    case Skill::GhostStartThree:
      BattleStartGhostAmount = p.n(1);
      break;
    case Skill::GhostAtkRangeUp:
      TriggerRangeRate += p[1];
      break;
    case Skill::GhostCoolDown:
      SetCoolDown(p[1]);
      break;
  }
}

// While new ghosts push out the old, they need more room and not more time.
bool GhostSummonWeapon::CardHelps(int32_t type) const {
  if (type == Skill::GhostDurtionUp) return !FieldIsFull();
  return type != Skill::GhostAmountUp || FieldIsFull();
}

float GhostSummonWeapon::GhostAttractDuration() const {
  // The gem adds seconds before the card's rate multiplies them: with 1 second from the gem and a
  // rate of 0.5, the taunt lasts (2 + 1) * 1.5 = 4.5 seconds.
  return (kTauntSeconds + AddAttractBaseDuration) * (1 + GhostAttractDurationRate);
}

// ---- Summoning

Task<> GhostSummonWeapon::Cast() {
  PlayOnce("atk");
  co_await Charge(AttackAnimAhead);
  Launch();
  // Waits out the rest of the animation: if it lasts 1 second and AttackAnimAhead is 0.3, the
  // launch comes at 0.3 and the cast ends 0.7 later.
  co_await Charge(AnimationLength("atk") - AttackAnimAhead);
}

Task<> GhostSummonWeapon::OpeningGhosts() {
  co_await Delay(kOpeningDelay);
  // The amount is read after the wait, so a card applied in the meantime counts. At 0 the loop
  // does nothing.
  co_await StartShoot(BattleStartGhostAmount);
}

Task<> GhostSummonWeapon::StartShoot(int32_t amount) {
  for (int32_t i = 0; i < amount; ++i) {
    // Spawned and not awaited, so summonings overlap: three ghosts begin at 0, 0.3 and 0.6
    // seconds, however long each takes to appear.
    Spawn(Summon(data->GhostSummmonResName, data->GhostSummmonDealy));
    co_await Delay(interval);
  }
}

void GhostSummonWeapon::SummonArrives(Vec2 at) {
  // The callback enters the ghost in summons. The one for small ghosts in GhostSecondShoot makes
  // no such entry.
  CrateSummonEntity(at, GhostResName, [this](SummonItem& ghost) { summons.push_back(ghost); });
}

// ---- What ghosts leave behind

void GhostSummonWeapon::SummonDied(SummonItem& ghost) {
  ShootIceArea(ghost);
  // Passes the position by value, since the small ghosts come over several intervals and the dying
  // one may be gone by then.
  Spawn(GhostSecondShoot(GhostdivisionAmount, ghost.WPosition()));
}

void GhostSummonWeapon::ShootIceArea(const SummonItem& ghost) {
  // Zero until the ice card is taken. Both dying ghosts and living ones touched by a chain come
  // through here, so the check serves both.
  if (IceAreaDmgParam <= 0) return;
  const int32_t dmg = MulCeil(IceAreaDmgParam, ghost.Atk());
  Emit<GhostEffect>(data->IceAreaResName, ghost.HeadPos(),
                    [=, this](GhostEffect& ice) { ice.InitIceArea(*this, dmg, IceAreaFreezeProbability); });
}

Task<> GhostSummonWeapon::GhostSecondShoot(int32_t amount, Vec2 from) {
  for (int32_t i = 0; i < amount; ++i) {
    // The first goes left and any further ones right, held within the field's middle. From x = 2.5
    // the first lands at 1.25 and the second at 3, because 3.75 is clamped.
    const float x = std::clamp(from.x + (i == 0 ? -kSmallOffset : kSmallOffset), -kSmallMaxX, kSmallMaxX);
    CrateSummonEntity({x, from.y}, ResName(), [](SummonItem& small) {
      small.SummondivisionMark();
      small.SummonLifeTime(kSmallLifeRate);
    });
    co_await Delay(interval);
  }
}

void GhostSummonWeapon::ShootGhostChain() {
  // The chains hang from the wall's position, so without a wall there is nowhere to start them.
  if (!TheBattle().wall) return;
  // Worked out once per throw, so both chains deal the same damage.
  const int32_t dmg = MulCeil(ChainDmgParam, SummonAtk());
  const Vec2 start = TheBattle().wall->WPosition() - Vec2{0, data->ChainOffsetY};
  for (float angle : kChainAngles)
    Emit<GhostChain>(data->ChainResName, start,
                     [=, this](auto& chain) { chain.InitData(*this, dmg, angle); });
}
