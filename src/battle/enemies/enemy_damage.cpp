// What an enemy does with a hit or a buff before the actor's pipeline gets it.
#include "battle/choices/choose_skill_mgr.h"
#include "battle/core/chance.h"
#include "battle/core/factors.h"
#include "battle/enemies/enemy.h"
#include "battle/enemy_skills/enemy_base_weapon.h"
#include "battle/enemy_skills/enemy_weapon_controler.h"
#include "battle/modes/enemy_effects.h"
#include "battle/modes/guild_fight.h"
#include "framework/skill_ids.h"
#include "tables/enemy_tables.h"
#include "util/contains.h"
#include "util/random.h"

namespace {

namespace Skill = Const::SkillType;
using Trigger = EnemyTriggerSkillType;

constexpr int32_t kGodKillDamage = 999'999;
constexpr int32_t kDamageTypes = 10;  // each has a resistance attribute, in the same order

// A skill of the run that lets hits pass an enemy's defences by chance.
bool Pierces(int32_t skillType) { return RollsPercent(ChooseSkillMgr::Instance().Bonus(skillType)); }

}  // namespace

// ---- Resistances

float Enemy::GetWeaponAttributeValue(int32_t damageType, float value) const {
  // A type outside 1 to 10 has no attribute to look up, so its value comes back without buffs.
  if (damageType < 1 || damageType > kDamageTypes) return value;
  // Type 1 reads BulletResistanceEnergy itself and type 10 the ninth attribute after it, so these
  // ten must stay consecutive.
  return value +
         buff.GetBuffData(ActorAttribute(int32_t(ActorAttribute::BulletResistanceEnergy) + damageType - 1));
}

// The shares multiply and do not add up: 100 damage against resistances of 0.5 and 0.2 leaves 100
// * 0.5 * 0.8 = 40. A negative share is a weakness: -0.25 turns 100 into 125.
Enemy::Resisted Enemy::Resist(int32_t dmg, const BaseWeapon* weapon, PopTextType type) const {
  if (!weapon || !tableData) return {dmg, type};
  auto damage = float(dmg);
  const IntList& damageTypes = weapon->DamageType();
  // Walked from the back so that the first listed type with a resistance decides the text. An
  // immunity, once found, is not overwritten.
  for (auto it = damageTypes.rbegin(); it != damageTypes.rend(); ++it) {
    const float share = GetWeaponAttributeValue(*it, tableData->Resistance.Get(*it));
    // A share above 1, reached through buffs, must not turn the damage negative.
    damage *= std::max(0.0f, 1 - share);
    if (share >= 1)
      type = PopTextType::ImmuneDamage;
    else if (share != 0 && type != PopTextType::ImmuneDamage)
      type = share > 0 ? PopTextType::ResistanceReduceDmg : PopTextType::ResistanceAddDmg;
  }
  // Rounded up, so that a weak hit still costs 1 unless an immunity has made it exactly 0.
  return {Ceil(damage), type};
}

// ---- Taking a hit

int32_t Enemy::TakeDamage(ActorBase& atker, int32_t dmg, const HurtAttriData& data, BaseWeapon* weapon) {
  if (IsDead) return 0;
  // This overload drops the text type that Resist finds; the caller's `data` goes on to the
  // pipeline instead.
  return TakeResisted(atker, Resist(dmg, weapon, PopTextType::None).damage, weapon, data, PopTextType::None)
      .value_or(0);
}

int32_t Enemy::TakeDamage(ActorBase& atker, int32_t dmg, BaseWeapon* weapon, PopTextType type) {
  if (IsDead) return 0;
  const Resisted resisted = Resist(dmg, weapon, type);
  // The text pops here because a damage of 0 normally ends in TakeResisted before the pipeline.
  // The call below still runs, so even an immune hit can fire the Attacked skills.
  if (resisted.type == PopTextType::ImmuneDamage)
    TheBattle().PopText(PopTextType::ImmuneDamage, 0, HeadPos().x, HeadPos().y);
  return TakeResisted(atker, resisted.damage, weapon, {}, resisted.type).value_or(0);
}

std::optional<int32_t> Enemy::TakeResisted(ActorBase& atker, int32_t dmg, BaseWeapon* weapon,
                                           const HurtAttriData& data, PopTextType type) {
  // Its death skills are firing. What they hit may strike back, which would fire them again without end.
  if (Hp < 1) return std::nullopt;
  if (!cannotSearch) ExpectHp = Hp;  // also when it wards this hit off: others must shoot at it again
  const Intake intake = EnemyTakeDamage(atker, dmg, weapon);
  // Warded off or resisted down to nothing: the Hurt skills and the listeners of OnEnemyHurt hear
  // nothing of it.
  if (intake.damage < 1) return std::nullopt;
  if (intake.extra > 0) UnifyTakeDamage(atker, weapon, intake.extra, data, type);
  const int32_t dealt = UnifyTakeDamage(atker, weapon, intake.damage, data, type);
  ActorLossHp += dealt;
  if (dealt < 1) return dealt;  // a shield has absorbed it
  triggers_.Fire(Trigger::Hurt);
  TheBattle().OnEnemyHurt.Raise(this);
  return dealt;
}

Enemy::Intake Enemy::EnemyTakeDamage(ActorBase& atker, int32_t dmg, BaseWeapon* weapon) {
  // Fired before any defence is asked, so an evaded hit counts as an attack, too. Trigger::Hurt
  // waits until hit points are really lost.
  triggers_.Fire(Trigger::Attacked);
  if (weapon) {
    for (int32_t damageType : weapon->DamageType())
      triggers_.FireMatching(Trigger::AttributeHurt, damageType);
    EnemyBaseWeapon* diffusion = getEnemyTargetWeapon(WeaponType::EnemyDiffuseDmg);
    if (diffusion && diffusion->IsCanDiffuseDmg()) diffusion->DiffuseDmgRangeEnemy(&atker, *weapon);
  }
  // A piercing hit skips WardsOff, and with it evasion, shields and invulnerability. It also skips
  // every bonus further down: the damage goes on as it came in.
  if (Pierces(Skill::EnemyDmgNormal)) return {dmg};
  if (atker.WarMachineRow() && Pierces(Skill::PetChipSet_RateNormalDmg)) return {dmg};
  if (WardsOff(weapon)) return {};

  // Only common enemies are struck down outright; against the others the hit is computed as usual.
  if (atker.GodKill() && IsCommonEnemy()) {
    Hp = 0;
    HurtChangeFillColor();
    HurtAnimation();
    HpClear(weapon);
    return {kGodKillDamage};
  }
  if (bookDmgUp > 0) dmg = MulTrunc(1 + bookDmgUp, dmg);
  float perHP = 0;
  // The bonus shrinks with the enemy's remaining hit points. With percent 2 and perHP 10, an enemy
  // at half health counts 50 / 10 = 5 steps and takes 2 * 5 = 10 percent more. Steps are not
  // rounded: 55 percent health counts 5.5.
  if (const float percent = atker.HitDmgUpByHpValue(perHP); percent > 0 && perHP > 0) {
    const float steps = float(Hp) / float(MaxHp()) * 100 / perHP;
    dmg = MulTrunc(percent * steps * 0.01f + 1, dmg);
  }
  Intake intake;
  // Only an unhurt enemy takes the extra hit: 50 percent of a damage of 200 adds one of 100.
  if (Hp >= MaxHp()) {
    int32_t count = 0;
    const float percent = atker.AdditionalDamage(count);
    if (count >= 1 && percent > 0) intake.extra = Trunc(percent * float(dmg) * 0.01f);
  }
  // Adds a share of the attacker's Atk, not of this hit: with 0.5 and an Atk of 500, a hit of 300
  // becomes 550. The sum saturates, as huge values would otherwise overflow. The extra hit above
  // is computed without it.
  const float exposure = buff.GetBuffData(ActorAttribute::ApFinalPercent);
  intake.damage = exposure != 0 ? AddSaturated(dmg, MulTrunc(exposure, atker.Atk())) : dmg;
  return intake;
}

// It evades the hit, a shield skill absorbs it, or it is invulnerable.
bool Enemy::WardsOff(BaseWeapon* weapon) {
  // Evasion and shields answer only to weapons; contact damage and Hurt pass on to the last line.
  // The shield comes last, so it is not asked about a hit already evaded.
  if (weapon) {
    if (EnemyMissPro > 0 && Utils::Probability(EnemyMissPro, 100)) return true;
    EnemyBaseWeapon* evasion = getEnemyTargetWeapon(WeaponType::EnemyMiss);
    if (evasion && evasion->IsCanMissAttack(*weapon)) return true;
    EnemyBaseWeapon* shield = getEnemyTargetWeapon(WeaponType::EnemyShield);
    if (shield && shield->IsCanOffsetDmgCount(*weapon)) return true;
  }
  return !IsInitData || god || buff.IsInvincible();
}

void Enemy::Hurt(int32_t dmg) {
  if (!WardsOff(nullptr)) ActorBase::Hurt(dmg);
}

int32_t Enemy::BuffDamage(BuffData& data) {
  const int32_t dealt = ActorBase::BuffDamage(data);
  // Goes into the same tally that TakeResisted keeps for hits.
  ActorLossHp += dealt;
  return dealt;
}

void Enemy::RecordGuildBossDmg(int64_t dmg) {
  if (IsGuildModelBoss()) InBattle<GuildFight>().AddGuildBossDamage(dmg);
}

// ---- Buffs

bool Enemy::CheckBuffAdd(int32_t buffID) {
  // The immunities below are read from the row.
  if (!tableData) return false;
  // While it rages this list alone decides. A buff on it bypasses the immunities, and neither
  // fires the trigger nor stores a base time.
  if (!FuryBuffs.empty()) return Contains(FuryBuffs, buffID);
  EnemyBaseWeapon* evasion = getEnemyTargetWeapon(WeaponType::EnemyMiss);
  if (evasion && evasion->IsCanMissBuff(buffID)) return false;
  EnemyBaseWeapon* shield = getEnemyTargetWeapon(WeaponType::EnemyShield);
  if (shield && shield->IsCanImmunoNegativeBuff(buffID)) return false;
  const auto row = Utils::Table::Load<DRBuff>(buffID);
  if ((row && Contains(tableData->BuffTypeImmune, row->BuffType)) || Contains(tableData->BuffImmune, buffID))
    return false;

  triggers_.FireMatching(Trigger::GetTargetBuff, buffID);
  // Weapons that prolong a slow, bleeding, burn, stun or freeze read its base time here.
  if (row && BuffType(row->BuffType) >= BuffType::SpeedSlow && BuffType(row->BuffType) <= BuffType::Freeze) {
    // Type 1 maps to the slow attribute itself, type 3 to the second after it, so both enums must
    // keep the same order.
    const int32_t attribute = int32_t(ActorAttribute::SlowDownSpeedDurationPercent) + row->BuffType - 1;
    // ActorBase is named because Enemy's own SetData, which sets up the unit, hides this one.
    ActorBase::SetData(ActorAttribute(attribute), Origin::Base, row->Time);
  }
  return true;
}

// ---- Its special weapons

EnemyBaseWeapon* Enemy::getEnemyTargetWeapon(WeaponType type) const {
  // Null without a controller as well, so callers test the result before they use it.
  return weaponControl ? weaponControl->OfType(type) : nullptr;
}

bool Enemy::EnemyCanInterceptBallistic() {
  EnemyBaseWeapon* interception = getEnemyTargetWeapon(WeaponType::EnemyIntercept);
  return interception && interception->IsCanInterceptBallistic();
}
