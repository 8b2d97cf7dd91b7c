/*
 * Five passive or self-cast protections of an enemy, for the most part decided by a percentage
 * roll. Dodging, catching and spreading are questions put from outside: a yes may already carry
 * the side effects, such as the report of use, the popup or the extra shield, so ask once per hit
 * or buff. The shield and the wounded skill also run by their own update, which watches the
 * owner's state. Numbers from the guild boss rows are copied in when the data arrives. Spreading
 * shares one flag for the whole battle.
 */
#include "battle/enemy_skills/enemy_defences.h"

#include "battle/core/chance.h"
#include "battle/core/factors.h"
#include "battle/enemies/enemy.h"
#include "battle/projectiles/hits.h"
#include "battle/scene/targets.h"
#include "tables/enemy_tables.h"
#include "tables/guild_tables.h"
#include "util/contains.h"

REGISTER(EnemyMissAttackData);
REGISTER(EnemyMissAttackWeapon);
REGISTER(EnemyShieldData);
REGISTER(EnemyShieldWeapon);
REGISTER(EnemyLossHpRateData);
REGISTER(EnemyLossHpRateWeapon);
REGISTER(EnemyInterceptBallisticData);
REGISTER(EnemyInterceptBallisticWeapon);
REGISTER(EnemyDiffuseDmgData);
REGISTER(EnemyDiffuseDmgWeapon);

namespace {

// Rows of GuildBossEffect.
constexpr int32_t kFastBehindShield = 10303;
constexpr int32_t kDizzyWithoutShield = 10403;
constexpr int32_t kShieldForCatch = 10502;

constexpr float kBuffSettleSeconds = 1;

// Damage that comes from a spread is not spread again.
struct DamageSpread {
  bool running = false;
};

// A buff without a table row never counts as unwanted, even if it is listed.
bool IsUnwanted(int32_t buffId, const IntList& listed) {
  const auto row = Utils::Table::Load<DRBuff>(buffId);
  return row && (row->Negative || Contains(listed, buffId));
}

}  // namespace

// ---- Dodging

bool EnemyMissAttackWeapon::IsCanMissAttack(const BaseWeapon& weapon) {
  // The roll comes first, so the damage type matters only for a hit that has already won its
  // chance. With an empty MissAttribute nothing is dodged.
  if (!data || !Rolls(data->Probability)) return false;
  const auto dodges = [&](int32_t type) {
    return type == 0 || weapon.HasDamageType(WeaponAttributeType(type));
  };
  return ShowMissEntity(std::ranges::any_of(data->MissAttribute, dodges));
}

bool EnemyMissAttackWeapon::IsCanMissBuff(int32_t buffId) {
  return data && Rolls(data->Probability) && ShowMissEntity(IsUnwanted(buffId, data->MissBuffs));
}

bool EnemyMissAttackWeapon::ShowMissEntity(bool missed) const {
  if (missed) ReportUse();
  const Vec2 head = owner()->HeadPos();
  if (missed && data->IsShowMiss) TheBattle().PopText(PopTextType::Miss, 0, head.x, head.y);
  return missed;
}

// ---- The shield

void EnemyShieldWeapon::OnData() {
  for (const DRGuildBossEffect* effect : bossEffects) {
    if (effect->Id == kFastBehindShield) SpeedUpBuffID = Trunc(effect->param1);
    if (effect->Id == kDizzyWithoutShield)
      DizzyBuffID.insert(DizzyBuffID.end(), {Trunc(effect->param1), Trunc(effect->param2)});
  }
}

void EnemyShieldWeapon::Shoot(float skillTime) {
  EnemyBaseWeapon::Shoot(skillTime);
  if (owner()->IsDead) return;
  // Casts add up: one of 5 seconds while 2 are left gives 7 seconds of refusing.
  _ShieldDuration += data->ShieldDuration;
  owner()->AddBuffCustom(data->ShieldBuffId, this);
  owner()->SetShildValue(data->OffsetDmgCount, data->ShieldEffect);
}

void EnemyShieldWeapon::CustomUpdate() {
  EnemyBaseWeapon::CustomUpdate();
  _ShieldDuration = std::max(0.0f, _ShieldDuration - Now().step);
  const bool shielded = owner()->ShieldAmount > 0;
  // The exchange stores the new state and compares it with the old one, so what follows runs only
  // in the update in which the shield appears or is gone, not in each one.
  if (std::exchange(IsHaveShield, shielded) == shielded) return;
  if (shielded) return owner()->AddBuffCustom(SpeedUpBuffID, this);
  if (!DizzyBuffID.empty()) _ShieldDuration = 0;  // or it would shrug these off
  for (int32_t buff : DizzyBuffID) owner()->AddBuffCustom(buff, this);
}

bool EnemyShieldWeapon::IsCanImmunoNegativeBuff(int32_t buffId) {
  // Once the time is up it refuses nothing and no roll is made.
  return _ShieldDuration > 0 && Rolls(data->ImmunoNegativeProbability) &&
         IsUnwanted(buffId, data->ImmunoNegativeBuffs);
}

// ---- Wounded

void EnemyLossHpRateWeapon::CustomUpdate() {
  if (!data) return;
  // The asset holds whole percent: 20 becomes a share of 0.2.
  if (owner()->IsAccordTargetLossHpRate(float(data->ActorLossHpPercentage) / 100))
    ActWithEffect([this] { GiveBuff(); });
  // The shield waits for the buff to end. In the first second after the buff was given its absence
  // is not taken for its end. Clearing the time below makes it one shield for each wait, and a new
  // buff starts the wait again.
  if (!watchFrom_ || Now().game < *watchFrom_ || owner()->buff.GetTargetBuff(data->BuffID)) return;
  watchFrom_.reset();
  owner()->SetShildValue(data->ShieldAmount, data->ShieldResName);
}

void EnemyLossHpRateWeapon::GiveBuff() {
  ReportUse();
  owner()->AddBuffCustom(data->BuffID, this);
  watchFrom_ = Now().game + kBuffSettleSeconds;
}

// ---- Catching projectiles

void EnemyInterceptBallisticWeapon::OnData() {
  for (const DRGuildBossEffect* effect : bossEffects) {
    if (effect->Id != kShieldForCatch) continue;
    shieldProba = WholePercent(effect->param1);
    // Fractions are rounded up, so 2.1 gives a shield of 3.
    shieldAmount = Ceil(effect->param2);
  }
}

bool EnemyInterceptBallisticWeapon::IsCanInterceptBallistic() {
  if (!data || !Rolls(data->Probability)) return false;
  ReportUse();
  enemy()->InterceptBallistic();
  if (Rolls(shieldProba)) enemy()->SetShildValue(shieldAmount);
  return true;
}

// ---- Spreading damage

bool EnemyDiffuseDmgWeapon::IsCanDiffuseDmg() {
  // While a spread is running the answer is no for every skill of this kind in the battle, and no
  // roll is made.
  return data && !InBattle<DamageSpread>().running && Rolls(data->Probability);
}

// Call it only after IsCanDiffuseDmg has agreed, since it uses the data unchecked. The attacker
// must exist if there are neighbours to hurt.
void EnemyDiffuseDmgWeapon::DiffuseDmgRangeEnemy(ActorBase* attacker, BaseWeapon& weapon) {
  const Hits neighbours = Neighbours(data->DiffuseAmountMax, data->DiffuseRange);
  // The share is taken from the weapon's damage, not from what the struck enemy lost: a rate of
  // 0.3 with 50 damage gives each neighbour 15.
  const int32_t damage = MulTrunc(data->DiffuseDmgRate, weapon.damage());
  if (!neighbours.empty()) ReportUse();
  bool& running = InBattle<DamageSpread>().running;
  // Must be set before the first neighbour is hurt, because that hit may lead to the same question
  // for the neighbour; two enemies side by side could otherwise pass damage back and forth.
  running = true;
  engine::Guard("damage spread", [&] {
    for (IAtkable* neighbour : neighbours)
      neighbour->TakeDamage(*attacker, damage, &weapon, PopTextType::None);
  });
  running = false;
}
