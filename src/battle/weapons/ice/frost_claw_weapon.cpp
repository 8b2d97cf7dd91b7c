/*
 * Turns cards and panel numbers into the state that the claws read, and decides where claws
 * appear. Fire() sends one claw to the nearest enemy and the extra ones to random enemies, all
 * through CreateFrostClaw(), which a lasting claw may call again at its end. The claw also calls
 * IceEdgeShoot() and IceDragonShoot() back with a direction and a start. Bonuses such as
 * weaponDmgBonus and iceDragonProAdd are stored apart, because the numbers they raise are assigned
 * anew later.
 */
#include "battle/weapons/ice/frost_claw_weapon.h"

#include "battle/core/factors.h"
#include "battle/enemies/enemy.h"
#include "battle/units/hero.h"
#include "battle/weapons/ice/frost_claw_effect.h"
#include "data/core/global.h"
#include "data/heroes/heroes.h"
#include "framework/enumerations/battle.h"
#include "tables/skill_tables.h"

REGISTER(FrostClawData);
REGISTER(FrostClawWeapon);

using Const::TableDefine::Skill::ValueCondition;

namespace {

namespace Skill = Const::SkillType;

constexpr float kExtraClawSeconds = 0.5f;

}  // namespace

void FrostClawWeapon::OnShown(const Shown& shown) {
  shown.Get(Attr::RangeDamage, weaponDmgParam);
  // The panel number has just replaced the old value, so the cards' bonus goes on top again: with
  // a bonus of 0.5, a level of 2 gives 2.5 and a level of 2.5 gives 3.
  weaponDmgParam += weaponDmgBonus;
  shown.Get(Attr::DamageInterval, _dmgInterval);
  // The panel gives a number of hits, not seconds: six hits at an interval of 0.5 last 3 seconds.
  // The interval must therefore be read first.
  if (float ticks = 0; shown.GetValueByType(Attr::DamageTimes, ticks)) _duration = _dmgInterval * ticks;
  shown.Get(Attr::DamageDistance, _range);
  shown.Get(Attr::DurationDamage, _durationDmgParam);
}

void FrostClawWeapon::OnEquip() {
  dmgParam += Gem(Skill::FrostClawDamageUp_Gem);
  durationDmgBonus += Gem(Skill::FrostClawFreezeDamageUp_Gem);
  _FreezeBuffAddduration += Gem(Skill::FrostClawFreezeDuration_Gem);
  iceDragonProAdd += Gem(Skill::FrostClawIceDragon_Gem);
}

void FrostClawWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::FrostClawDamageUp:
      dmgParam += p[1];
      break;
    case Skill::FrostClawExtraShoot:
      _ExtraShootCount += p.n(1);
      break;
    case Skill::FrostClawExtremelyCold:
      dmgParam += p[1];
      // Setting the id is what turns freezing on; the claw tests it at every hit.
      FreezeBuffID = data->FreezeBuffID;
      break;
    case Skill::FrostClawExtremelyCold2:
      EnemyExtraDmgCount += p.n(1);
      CenterExtraDmgParam = p[5];
      break;
    case Skill::FrostClawDisintegrate:
    case Skill::FrostClawDisintegrateDiffuse:
      // The two cards share their fields. Shards add up, while their piercing and damage rate
      // follow the card picked last.
      DisintegrateAmount += p.n(1);
      IceEdgePassthroughAmount = p.n(2);
      _DisintegrateDmgRate = p[5];
      break;
    case Skill::FrostClawRangeUp:
      Effect_rangeModify += p[1];
      _rangeModify = Effect_rangeModify;
      if (ValueCondition(p.row.Condition) == ValueCondition::RunSkill) superClaw = true;
      break;
    case Skill::FrostClawBiting:
      HpBuffID = data->HpBuffID;
      break;
    case Skill::FrostClawCoolDown:
      SetCoolDown(p[1]);
      break;
    case Skill::FrostClawIceFreeze:
      IceFreezeBuffID = data->IceFreezeBuffID;
      break;
    case Skill::FrostClawFreezeDamageUp:
      DmgBuffID = data->DmgBuffID;
      break;
    case Skill::FrostClawDamageDown:
      IsTriggerFrostClaw = true;
      dmgParam += p[1];
      FreezeEndDmgParam = p[5];
      break;
    case Skill::FrostClawIceDragon:
      // The card assigns the chance, so the gem's share is added here: 0.25 and 0.125 make 0.375.
      // OnEquip() has stored that share before any card arrives.
      ShootIceDragonProbability = p[1] + iceDragonProAdd;
      ShootIceDragonAmout = p.n(2);
      NotUpIceDragonPassthroughAmount = p.n(3);
      _NotUpIceDragonDmgParam = p[5];
      break;
    case Skill::FrostClawRangeDmgUp:
      // Raised twice on purpose: weaponDmgParam counts at once but is replaced at the next level,
      // when OnShown() adds weaponDmgBonus again.
      weaponDmgBonus += p[1];
      weaponDmgParam += p[1];
      break;
    default:
      // Cards of other weapons land here too. GrowsUp() returns Undef for them, so they change
      // nothing.
      if (GrowsUp(type, p) == Attr::DurationDamage) durationDmgBonus += p[1];
  }
}

Task<> FrostClawWeapon::Fire() {
  CreateFrostClaw(true, false);
  // The count is copied at the start, so a card picked meanwhile counts from the next launch on.
  // Two extra claws appear 0.5 and 1 second after the first.
  for (int32_t left = _ExtraShootCount; left > 0; --left) {
    co_await Delay(kExtraClawSeconds);
    CreateFrostClaw(true, true);
  }
}

void FrostClawWeapon::CreateFrostClaw(bool IsCDTrigger, bool randomEnemy) {
  IAtkable* target = randomEnemy ? RandomEnemy(damage()) : NearestEnemy(damage());
  // Without a target this claw is dropped; Fire() still goes on to the next one.
  if (!target) return;
  const Enemy* enemy = target->AsEnemy();
  // The claw for the nearest target rises at the head if that target is an Enemy. Random targets,
  // and those that are no Enemy, are struck at ActorPosCache.
  const Vec2 at = randomEnemy || !enemy ? target->ActorPosCache : enemy->HeadPos();
  Emit<FrostClawEffect>(superClaw ? data->SuperSkillEffectName : ResName(), at,
                        [this, IsCDTrigger](FrostClawEffect& claw) { claw.InitData(*this, IsCDTrigger); });
}

void FrostClawWeapon::IceEdgeShoot(Vec2 direction, Vec2 start) {
  Emit<FrostClawIceEdge>(data->IceEdgeRes, start, [this, direction](FrostClawIceEdge& shard) {
    shard.InitIceEdge(*this, direction, Share(_DisintegrateDmgRate), false);
  });
}

void FrostClawWeapon::IceDragonShoot(Vec2 direction, Vec2 start) {
  // A dragon's damage is a multiple of the hero's attack at the moment of the shot, whereas a
  // shard's comes from the weapon's Share().
  const int32_t dmg = MulCeil(_NotUpIceDragonDmgParam, Global<Heroes>().heroModel->Atk());
  Emit<FrostClawIceEdge>(data->IceGragonRes, start, [this, direction, dmg](FrostClawIceEdge& dragon) {
    dragon.InitIceEdge(*this, direction, dmg, true);
  });
}
