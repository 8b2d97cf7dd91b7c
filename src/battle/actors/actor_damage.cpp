// Hits, shields, healing and death of an actor.
#include "battle/actors/actor_base.h"
#include "battle/battle.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/modes/ruins_run.h"
#include "battle/units/equip_skill_data.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/weapons/base_weapon.h"
#include "engine/render/animator.h"
#include "framework/constants.h"
#include "framework/skill_ids.h"
#include "tables/enemy_tables.h"
#include "tables/skill_tables.h"
#include "tables/war_machine_tables.h"
#include "util/geometry.h"
#include "util/random.h"

namespace {

namespace Skill = Const::SkillType;
using Attribute = ActorAttribute;

constexpr int32_t kPerMille = 1000;
constexpr int32_t kLastEarlyWave = 5;
constexpr float kFacingAngle = 30;  // degrees to either side
// The spread's lower end is fixed and the attacker's attribute sets the upper end, so 100 damage
// can drop to 80.
constexpr float kLowestFluctuation = -0.2f;
constexpr float kHighHpShare = 0.75f;
constexpr float kLowHpShare = 0.35f;
constexpr float kMachineHighHpShare = 0.7f;
constexpr float kWallInDangerShare = 0.3f;
constexpr float kNearWallDistance = 2;
constexpr int32_t kWeakStacks = 20;    // from so many on, a hit takes
constexpr float kWeakHpShare = 0.03f;  // this share of the maximum in addition
constexpr float kCritFactor = 1.5f;
constexpr float kSuperCritFactor = 10;
// Whole division plus one: 49 stacks count once, 50 twice and 120 three times.
constexpr int32_t kStacksPerMultiple = 50;  // damage over time multiplies with every so many stacks

// The flat bonus goes in before the share, so the share raises it too: 100 damage with 20 flat and
// a share of 0.5 gives 180. An element without a bonus row leaves the damage as it is.
int32_t WithElement(const ActorBase& atker, WeaponAttributeType element, int32_t dmg) {
  const ElementBonus* bonus = ElementBonusOf(element);
  if (!bonus) return dmg;
  float share = atker.GetData(bonus->share);
  if (const Wall* wall = TheBattle().wall.Get(); wall && element == WeaponAttributeType::Fire)
    share += wall->curFireDmgParam + wall->buff.GetBuffData(Attribute::FireDmgUp);
  return MulTrunc(share + 1, AddSaturated(dmg, Trunc(atker.GetBaseAttribute(bonus->flat))));
}

int32_t Raised(int32_t dmg, float share) { return share != 0 ? MulCeil(share + 1, dmg) : dmg; }

// Without a wall this is false, so the bonuses tied to it stay off.
bool WallInDanger() {
  const Wall* wall = TheBattle().wall.Get();
  return wall && wall->WallHpRate() <= kWallInDangerShare;
}

// The shares multiply one after the other, each rounded up. The boss value comes last and is a
// whole factor, not a share: 1 would change nothing.
int32_t WarMachineBonuses(const DRWarMachine& machine, const ActorBase& target, int32_t dmg) {
  const ChooseSkillMgr& skills = ChooseSkillMgr::Instance();
  if (float(target.MaxHp()) * kMachineHighHpShare <= float(target.Hp))
    dmg = Raised(dmg, skills.Bonus(Skill::PetChipSet_HpRateDmgUp));
  if (skills.HasBonus(Skill::PetChipSet_PlayerLevelDmgUp)) {
    const auto value = Utils::Table::Load<DRSkillValue>(Skill::PetChipSet_PlayerLevelDmgUp);
    const Hero* hero = TheBattle().controlHero.Get();
    // Param1 is the hero level from which the bonus counts and Param2 is its share. Without the
    // row or a controlled hero there is no bonus.
    if (value && hero && value->Param1 <= float(hero->Level)) dmg = Raised(dmg, value->Param2);
  }
  if (WallInDanger()) dmg = Raised(dmg, skills.Bonus(Skill::PetChipSet_WallHpDown30EnemyDmgUp));
  return target.actorType == ActorType::EnemyBoss ? MulCeil(float(machine.Boss), dmg) : dmg;
}

// What the run's skills add to hits on enemies.
int32_t RunBonuses(const ActorBase& atker, const ActorBase& target, int32_t dmg) {
  const Battle& battle = TheBattle();
  const ChooseSkillMgr& skills = ChooseSkillMgr::Instance();
  if (const float share = skills.Bonus(Skill::WallHpDown30EnemyDmgUp); share != 0 && WallInDanger())
    dmg = Raised(dmg, share);
  if (const float share = atker.GetBaseAttribute(Attribute::NegativeEnemyDmg);
      share > 0 && target.buff.IsNegativeBuff())
    dmg = Raised(dmg, share);
  // Grows with each hero beyond the first: three heroes at 0.25 raise the hit by 0.5, and a single
  // hero gives a share of 0.
  dmg = Raised(dmg, skills.Bonus(Skill::AddHeroEnemyDmgUp) * (float(battle.heroes.size()) - 1));
  if (const float share = skills.Bonus(Skill::WallEnemy2Distance);
      share != 0 && battle.wall &&
      (target.WPosition() - battle.wall->WPosition()).Length() <= kNearWallDistance)
    dmg = Raised(dmg, share);
  // The ruins run is fetched after the skill check, because this function also serves battles of
  // other modes. The extra damage is a share of the maximum without buffs. It is added after the
  // shares above, so they do not raise it, but a critical hit still multiplies it.
  if (skills.HasBonus(Skill::Ruins_120017)) {
    const BuffData* weak = target.buff.GetTargetBuff(InBattle<RuinsRun>().WeakBuffId);
    if (weak && weak->CurOverlayTimes >= kWeakStacks)
      dmg = AddSaturated(dmg, Ceil(kWeakHpShare * float(target._maxHp)));
  }
  return dmg;
}

// A chance of 50 means 5 percent. Zero and negative sums fail without a draw.
bool Rolls(int32_t perMille) { return perMille > 0 && Utils::Probability(perMille, kPerMille); }

void ShowNumber(const ActorBase& actor, PopTextType type, int32_t value, bool throttled = false) {
  const Vec2 head = actor.HeadPos();
  TheBattle().PopText(type, value, head.x, head.y, throttled);
}

// Adds to the statistics of the weapon, if there is one, and on a guild's boss to the guild's total. Nobody
// loses more than he has.
void RecordHit(ActorBase& actor, BaseWeapon* weapon, int32_t damage) {
  // Must run before the hit points change, since it caps by what is left: a hit of 100 on an actor
  // with 30 counts as 30. Negative damage counts as 0.
  const auto taken = int32_t(std::clamp<int64_t>(actor.Hp, 0, std::max(damage, 0)));
  if (weapon) weapon->RecordDamage(taken);
  actor.RecordGuildBossDmg(taken);
}

}  // namespace

// ---- The pipeline

int32_t ActorBase::TakeDamage(ActorBase& atker, int32_t dmg, BaseWeapon* weapon, PopTextType type) {
  return UnifyTakeDamage(atker, weapon, dmg, {}, type);
}
int32_t ActorBase::TakeDamage(ActorBase& atker, int32_t dmg, const HurtAttriData& data, BaseWeapon* weapon) {
  return UnifyTakeDamage(atker, weapon, dmg, data, PopTextType::None);
}

// Order matters here. Bonuses and formula read the hit points from before the hit, the statistics
// are taken next, then the hit points fall, and the after-effects look at whether the target has
// died. The result is the computed damage, which can exceed what the target had left.
int32_t ActorBase::UnifyTakeDamage(ActorBase& atker, BaseWeapon* weapon, int32_t dmg,
                                   const HurtAttriData& data, PopTextType type) {
  // Death is tested first so that a dead actor uses up no charge. An absorbed hit ends here,
  // without sound, buff or knock-back.
  if (IsDead || CheckShild()) return 0;
  if (weapon && !data.IsHitNotVoice) weapon->PlayHitSound();
  dmg = WeaponBonuses(atker, weapon, dmg);
  if (weapon) {
    // With a share of 0.5 and a maximum of 1000, a target at 499 is hit critically for certain, at
    // 500 not. The super critical test comes second, so it wins when both hold.
    const auto below = [this](float share) { return share > 0 && share * float(MaxHp()) > float(Hp); };
    if (below(weapon->eff_CritHpRate)) type = PopTextType::CritDmg;
    if (below(weapon->eff_SuperCritHpRate)) type = PopTextType::SuperCirtDmg;
  }

  Hit hit = CaleDamage(atker, dmg, type, data);
  if (const float most = atker.GetBaseAttribute(Attribute::EnemyDmgRandomFluctuate); most > 0)
    hit.damage = MulCeil(Utils::Fight().Range(kLowestFluctuation, most) + 1, hit.damage);
  atker.HappenHit(*this);
  // A target that is already out of the search and expected to die loses just 1 point. An instant
  // kill is unaffected, as it goes by the type and not by the damage.
  if (!IsHero() && CannotSearech() && ExpectHp < 1) hit.damage = 1;
  // An instant kill carries a damage of 0, so the largest integer stands in and the cap turns it
  // into all remaining hit points.
  RecordHit(*this, weapon, hit.type == PopTextType::Seckill ? INT32_MAX : hit.damage);

  // Needs its own branch: ChangeHpDataAndHeadBar returns at once for a damage of 0, and the target
  // would survive.
  if (hit.type == PopTextType::Seckill) {
    Hp = 0;
    ShowNumber(*this, PopTextType::Seckill, hit.damage);
    DeadAnimation();
    OnDead(KillType::Hero, weapon);
  } else {
    ChangeHpDataAndHeadBar(hit.damage, hit.type, weapon);
  }
  if (weapon) AfterHit(atker, *weapon, data);
  // Comes after the hit points have changed, because IsDead decides between weakening the target
  // and rewarding the killer.
  CheckRuinsModeBuff(atker, weapon);
  return hit.damage;
}

// The bonuses that come before the formula.
int32_t ActorBase::WeaponBonuses(ActorBase& atker, BaseWeapon* weapon, int32_t dmg) {
  if (weapon) {
    if (IsCommonEnemy() && weapon->effectAtkNormalDmgUp > 0)
      dmg = AddSaturated(dmg, MulTrunc(weapon->effectAtkNormalDmgUp, dmg));
    dmg = WithElement(atker, weapon->Element(), dmg);
  }
  if (const float share = atker.GetBaseAttribute(Attribute::Wave5DmgUp);
      share != 0 && TheBattle().enemiesSpawn->CurWave <= kLastEarlyWave)
    dmg = MulTrunc(share + 1, dmg);
  // Compares the hero's last direction of movement with the direction to the target. Both are
  // normalized, and the bonus covers a cone of 60 degrees in all.
  if (actorType != ActorType::Hero && atker.actorType == ActorType::Hero && atker.FaceAtkUp > 0) {
    const Vec2 toTarget = (WPosition() - atker.WPosition()).Normalized();
    if (std::abs(Utils::Math::VectorAngle(atker.CurFaceDir().Normalized(), toTarget)) < kFacingAngle)
      dmg = AddSaturated(dmg, MulTrunc(atker.FaceAtkUp, dmg));
  }
  if (weapon && weapon->BulletWeapon()) {
    // The rate is worn down before BulletDmgRate() is asked, and stops at 0: 0.5 with a reduction
    // of 0.25 lasts for two bullets.
    if (BulletDmgRate_EquipEff > 0)
      BulletDmgRate_EquipEff = std::max(0.0f, BulletDmgRate_EquipEff - BulletDmgRateReduce_EquipEff);
    BulletHurtEvent();
    dmg = MulTrunc(BulletDmgRate(), dmg);
  }
  return dmg;
}

// Both limits are strict: with a maximum of 1000, the high bonus needs more than 750 hit points
// and the low one fewer than 350. Shares multiply, so 100 raised by 0.5 twice gives 225.
int32_t ActorBase::TargetStateBonuses(ActorBase& atker, int32_t dmg) {
  const auto maxHp = float(MaxHp());
  if (const float share = atker.GetBaseAttribute(Attribute::HpHighDmgUp75);
      share > 0 && maxHp * kHighHpShare < float(Hp))
    dmg = Raised(dmg, share);
  if (const float share = atker.GetBaseAttribute(Attribute::HpLowDmgUp);
      share > 0 && maxHp * kLowHpShare > float(Hp))
    dmg = Raised(dmg, share);
  if (const DRWarMachine* machine = atker.WarMachineRow()) dmg = WarMachineBonuses(*machine, *this, dmg);
  return IsHero() ? dmg : RunBonuses(atker, *this, dmg);
}

// The flat reduction comes off before the factors, so a critical hit multiplies what remains. For
// example, 100 damage less 10, times 1.5, halved by ApReducePercent, is 67.5 and becomes 68.
ActorBase::Hit ActorBase::CaleDamage(ActorBase& atker, int32_t dmg, PopTextType setType,
                                     const HurtAttriData& data) {
  if (IsCommonEnemy() && Rolls(atker.SeckillProb())) return {0, PopTextType::Seckill};
  dmg = TargetStateBonuses(atker, dmg);

  PopTextType type = PopTextType::NormalDmg;
  float critFactor = 1;
  // A type forced by the caller skips the roll. The super critical roll goes first and excludes
  // the ordinary one, so such a hit does not raise HappenCrit and takes no CritValuePlus.
  if (setType == PopTextType::SuperCirtDmg || Rolls(atker.SuperCritProb() + data.SuperCrit)) {
    type = PopTextType::SuperCirtDmg;
    critFactor = kSuperCritFactor;
  } else if (setType == PopTextType::CritDmg || Rolls(atker.CritProb() + data.Crit)) {
    atker.HappenCrit(*this);
    type = PopTextType::CritDmg;
    critFactor = kCritFactor + atker.CritValuePlus();
  }

  const float eliteFactor = IsEliteOrBoss() ? 1 + std::max(0.0f, atker.ApFinalPercent_BossElite()) : 1;
  const float raised = (float(dmg) - ApReduce()) * critFactor * (atker.ApFinalPercent() + 1);
  float result = eliteFactor * raised * (1 - ApReducePercent());
  // The role factor and the resistance labels apply to hits that are not critical. The labels
  // change the number's look, not the damage.
  if (type == PopTextType::NormalDmg) {
    result *= atker.RoleCoefficient();
    if (setType == PopTextType::ResistanceAddDmg || setType == PopTextType::ResistanceReduceDmg)
      type = setType;
  }
  // A reduction larger than the damage makes the result negative; the hit still costs 1 point.
  return {result > 0 ? Ceil(result) : 1, type};
}

void ActorBase::AfterHit(ActorBase& atker, BaseWeapon& weapon, const HurtAttriData& data) {
  if (weapon._buffID > 0) AddBuff(weapon._buffID, &atker, &weapon);
  if (weapon.tableData->HitShake > 0 && !data.IsHitNotShake)
    TheBattle().CameraShake(weapon.tableData->HitShake);
  // Tested after the buff, which may itself have killed the target. The shake above also happens
  // for a fatal hit.
  if (IsDead) return;
  if (data.NotUseWeaponHitback)
    UnifyRepel(weapon.Position(), data.KnockBack, data.BeatBackPower);
  else
    UnifyRepel(weapon.Position(), weapon.KnockBack(), weapon.beatBackPower);
}

// Not a pure question: a true answer starts the next interval. Asked at 10 with 0.5, it refuses up
// to and including 10.5. UnifyTakeDamage does not ask it, so callers that want the limit must.
bool ActorBase::CheckDamageTime(float interval) {
  if (DamageTime > 0 && Now().game <= DamageTime) return false;
  DamageTime = Now().game + interval;
  return true;
}

// ---- Hit points

void ActorBase::Hurt(int32_t dmg) {
  // A shield charge is spent here even if the damage is 0.
  if (IsDead || CheckShild()) return;
  RecordHit(*this, nullptr, dmg);
  ChangeHpDataAndHeadBar(dmg, PopTextType::NormalDmg, nullptr);
}

// Negative damage raises the hit points, up to the maximum with buffs. Death is handled inside,
// through HpClear, so the actor may be dead on return.
void ActorBase::ChangeHpDataAndHeadBar(int32_t damage, PopTextType textType, BaseWeapon* atkWeapon) {
  if (damage == 0 || IsDead) return;
  if (actorType != ActorType::Hero) ShowNumber(*this, textType, damage, true);
  Hp = std::min(Hp - damage, MaxHp());
  HurtChangeFillColor();
  HurtAnimation();
  if (Hp < 1) HpClear(atkWeapon);
  // Brings the forecast back in line with the real value after the hit.
  ExpectHp = Hp;
}

void ActorBase::BombActor(int32_t dmg) {
  if (IsDead) return;
  // A guild's boss flashes but loses nothing to bombs. Bomb damage enters no statistics for
  // anyone.
  if (!IsGuildModelBoss()) Hp -= dmg;
  Hp = std::min(Hp, MaxHp());
  HurtChangeFillColor();
  HurtAnimation();
  if (Hp < 1) {
    DeadAnimation();
    OnDead(KillType::Bomb, nullptr);
  }
  ExpectHp = Hp;
}

// Adds a flat part and a share of some attribute, both scaled by stacks and multiple. With 50
// stacks and a Value of 10 the flat part is 50 * 10 * 2 = 1000; a Value below 1 gives none.
int32_t ActorBase::BuffDamage(BuffData& data) {
  // A burning wall keeps the stars that it has earned.
  if (TheBattle().Settlement || buff.IsInvincible()) return 0;
  ActorBase* atker = data.Atker.Get();  // a death clears the buff
  // Like the attacker, copied out early: data must not be touched once the hit points have
  // changed.
  BaseWeapon* weapon = data.parentWeapon.Get();
  const int32_t stacks = data.CurOverlayTimes;
  const int32_t multiple = stacks / kStacksPerMultiple + 1;
  int32_t damage = data.Value >= 1 ? Trunc(double(stacks) * data.Value * multiple) : 0;
  PopTextType type = PopTextType::NormalDmg;
  if (data.RatioValue > 0) {
    float source = 0;
    switch (BuffSourceAttr(data.buffTable->SourceAttr)) {
      // These two use the amount stored in the buff, while the cases below read their source at
      // the time of the tick.
      case BuffSourceAttr::AttackerAtk:
      case BuffSourceAttr::AttackerMaxHp:
        source = data.DamageSourceValue;
        break;
      case BuffSourceAttr::SelfAtk:
        source = float(Atk());
        break;
      case BuffSourceAttr::SelfMaxHp:
        source = float(MaxHp());
        break;
      case BuffSourceAttr::AttackerCurHp:
        source = data.getAtkerCurHp();
        type = PopTextType::Wall;
        break;
    }
    damage = AddSaturated(damage, Trunc(data.RatioValue * float(stacks) * source * float(multiple)));
  }
  // A resistance of 2 halves the damage; the test also keeps 0 from dividing.
  if (const float resist = BuffResist(); resist > 0) damage = Trunc(float(damage) / resist);

  RecordHit(*this, weapon, damage);
  // The weapon gets the damage in its statistics but is not passed on, so its kill hook does not
  // run for deaths by buffs.
  ChangeHpDataAndHeadBar(damage, type, nullptr);
  UpdateHeadBar();
  if (Wall* wall = TheBattle().wall.Get(); wall && type == PopTextType::Wall) wall->PopText(damage);
  // Usually HpClear has done this already; the base OnDead ignores a second call.
  if (Hp < 1) OnDead(KillType::Hero, nullptr);
  // Limited to deaths, so that ticks do not stack disability as hits do.
  if (IsDead && atker) CheckRuinsModeBuff(*atker, weapon);
  return damage;
}

void ActorBase::BuffTreatment(BuffData& data) {
  if (data.RatioValue > 0) RecoveryHp(Trunc(data.RatioValue * float(MaxHp())));
}

void ActorBase::RecoveryHp(int32_t addHp) {
  if (addHp < 1) return;
  const float bonus = std::max(0.0f, GetData(Attribute::AllRecoverUp));
  // The two factors add up rather than multiply: a bonus of 0.5 and a DoubleRecovery of 2 turn 100
  // into 250.
  const float healed = bonus * float(addHp) + DoubleRecovery * float(addHp);
  Hp = std::min(AddSaturated(Hp, Trunc<int64_t>(healed)), _maxHp);
  if (!CannotSearech()) ExpectHp = Hp;  // or weapons would take a healed enemy for doomed
  UpdateHeadBar();
  ShowNumber(*this, PopTextType::Treatment, addHp);
}

// ---- Shield and invincibility

void ActorBase::SetTimeGod(float seconds) {
  god = true;
  // Overlapping periods do not add up, the later end counts: 3 seconds from 10 and then 1 second
  // from 11 still end at 13.
  GodTime = std::max(GodTime, Now().game + seconds);
}

void ActorBase::SetShildValue(int32_t value, std::string_view EffectReName) {
  if (value == 0) return;
  ShieldAmount += value;
  if (ShieldAmount <= 0 && createShildEffect) RemoveShieldEffect();
  // The flag is set before the effect has arrived, so charges added meanwhile do not start a
  // second one.
  if (ShieldAmount <= 0 || std::exchange(createShildEffect, true)) return;
  const EffectOptions options{
      .parent = this, .scale = Vec2{mountEffectSize, mountEffectSize}, .autoReturn = false};
  PlayEffect(EffectReName.empty() ? Const::ResName::ShildEffect : EffectReName, options,
             [this](Effect& effect) {
               if (createShildEffect && !ShildEffect)
                 ShildEffect = effect;
               else
                 effect.Clear();  // the shield was used up while its effect was on the way
             });
}

// One charge takes a whole hit, whatever its size. As asking spends the charge, ask once per hit.
bool ActorBase::CheckShild() {
  const bool absorbs = ShieldAmount > 0;
  if (absorbs) {
    --ShieldAmount;
    ShildDestory();
  }
  if (ShieldAmount <= 0 && createShildEffect) RemoveShieldEffect();
  return absorbs;
}

void ActorBase::Restored() {
  Hp = std::max<int64_t>(Hp, 1);
  ExpectHp = Hp;
  // Needed because SetShildValue returns at once for 0 and would leave the effect standing.
  if (ShieldAmount < 1) RemoveShieldEffect();
  // The amount is zeroed first since SetShildValue adds: 3 saved charges would otherwise become 6.
  SetShildValue(std::exchange(ShieldAmount, 0));  // which shows it
  UpdateHeadBar();
}

void ActorBase::RemoveShieldEffect() {
  BattleEntityPool::Release(ShildEffect.Get());
  // Also cancels an effect that is still on its way: its callback finds the flag cleared and drops
  // it.
  createShildEffect = false;
}

// ---- Death

void ActorBase::HpClear(BaseWeapon* weapon) {
  DeadAnimation();
  OnDead(KillType::Hero, weapon);
}

// The guard makes Die run once per life, however many paths report the death.
void ActorBase::OnDead(KillType, BaseWeapon* weapon) {
  if (!IsDead) Die(weapon);
}

void ActorBase::Die(BaseWeapon* weapon) {
  IsDead = true;  // first: the weapon's kill hook may hit this actor again. It still sees the buffs.
  // Null for deaths by buffs, bombs and Hurt, which credit no weapon.
  if (weapon) weapon->WeaponKillTarget(*this);
  if (animator) animator->Trigger(AnimatorDeadParam);
  ShieldAmount = 0;
  buff.Clear();
}
