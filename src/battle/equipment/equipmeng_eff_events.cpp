// Which equipment effects answer which event of their hero, and in what order.
#include "battle/core/factors.h"
#include "battle/drops/drops.h"
#include "battle/equipment/equipmeng_eff.h"
#include "battle/scene/happenings.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "framework/constants.h"
#include "framework/enumerations/battle.h"
#include "framework/enumerations/constants.h"

namespace {

using Const::TableDefine::ConstType;

// Given to Trigger in place of Param1, which a shock wave hands to InitShockWave instead.
constexpr float kHurtShockWaveCooldown = 2;

// With such an attribute of n, every nth kill drops an item.
struct KillReward {
  ActorAttribute attribute;
  // A function, so that a table constant is read when the item drops.
  int32_t (*item)();
};
// MonsterKill is matched to these rows by position and is saved, so a new order would credit old
// kills to another reward.
constexpr KillReward kKillRewards[] = {
    {ActorAttribute::MonsterHunter, [] { return Const::GetTableConst(ConstType::MonsterHunterDrop); }},
    {ActorAttribute::MonsterDevourer, [] { return Const::DropPotion; }},
    {ActorAttribute::MonsterPredator, [] { return Const::DropGold1ID; }},
    {ActorAttribute::MonsterResearcher,
     [] { return Const::GetTableConst(ConstType::MonsterResearcherDrop); }},
};

}  // namespace

void EquipmengEff::OnCreate() {
  Hero& owner = hero();
  owner.OnKillEnemy.Add(this, &EquipmengEff::KillEnemy);
  owner.OnHurt.Add(this, &EquipmengEff::BeHurt);
  owner.OnPickFood.Add(this, &EquipmengEff::PickFood);
  owner.OnSecond.Add(this, &EquipmengEff::UpdateEquipmentEffect1S);
}

void EquipmengEff::GiveBuffsOfAll(Condition condition) {
  for (const EquipmengEffData& effect : datas)
    if (effect.Confition() == condition && effect.EffType() == Type::Buff) effect.GiveBuffs();
}

// ---- Time

void EquipmengEff::Update() {
  for (EquipmengEffData& effect : datas) {
    // MovingDis measures how far the hero's position has shifted, whatever moved him. Moving adds
    // up time while Horizontal or Vertical is not 0.
    if (effect.Confition() == Condition::MovingDis) effect.UpdateMoveDis();
    if (effect.Confition() == Condition::Moving && (hero().Horizontal != 0 || hero().Vertical != 0))
      effect.UpdateMove(Now().step);
  }
}

void EquipmengEff::UpdateEquipmentEffect1S(float /*elapsed*/) {
  const Hero& owner = hero();
  const auto percent = float(double(owner.Hp) * 100 / double(owner.MaxHp()));
  // Only the first effect listed for each of these two conditions is served, and both bounds are
  // inclusive. At 40 percent, an HPGreater row of 50 takes its buffs back while an HpLess row of
  // 40 holds them.
  if (auto* high = GetSingleDataByCondition(Condition::HPGreater))
    high->HoldBuffs(percent >= high->Table->Param1);
  if (auto* low = GetSingleDataByCondition(Condition::HpLess)) low->HoldBuffs(percent <= low->Table->Param1);
  // Unlike the held buffs above, these are given again at each call while an enemy is within
  // Param1.
  for (const EquipmengEffData& effect : datas)
    if (effect.Confition() == Condition::EnemyAround &&
        InBattle<Targets>().OverlapCircleOne(owner.object().Position(), effect.Table->Param1))
      effect.GiveBuffs();
}

// ---- Kills

void EquipmengEff::KillEnemy(Vec2 at, ActorType type) {
  // A kill of a type that neither branch names still counts towards the drops at the end.
  if (type == ActorType::EnemyNormal) KillNormalEnemy(at);
  if (type == ActorType::EnemyElite || type == ActorType::EnemyEliteEx || type == ActorType::EnemyBoss)
    for (const EquipmengEffData& effect : datas)
      if (effect.Confition() == Condition::KillEliteBoss) effect.KillBossOrElite();
  DropKillRewards(at);
}

void EquipmengEff::KillNormalEnemy(Vec2 at) {
  // Every effect that counts kills gets this one, whereas for the blast, the field and the buffs
  // below only the first that fits answers.
  for (EquipmengEffData& effect : datas)
    if (effect.Confition() == Condition::KillEnemyCount) effect.UpdatekillEnemyCount();
  if (const auto* blast = GetData(Condition::KillEnemy, Type::RangeDmg)) blast->RangeDmg(at);
  // Trigger starts the cooldown as it says yes. Param3 is the wait here because Param1 goes to the
  // field, but a Param3 of 0 falls back to Param1.
  if (auto* field = GetData(Condition::KillEnemy, Type::MagicField);
      field && field->Trigger(field->Table->Param3))
    field->MagicField(at);
  if (const auto* boon = GetData(Condition::KillEnemy, Type::Buff)) boon->OfferBuffs();
}

void EquipmengEff::DropKillRewards(Vec2 at) {
  for (size_t i = 0; i < MonsterKill.size(); ++i) {
    const int32_t kills = Trunc(hero().GetData(kKillRewards[i].attribute));
    // With an attribute of 3, the first two kills only count and the third drops the item. At 0 or
    // less the count stands still.
    if (kills <= 0 || ++MonsterKill[i] < kills) continue;
    MonsterKill[i] = 0;
    InBattle<Drops>().DropItem(kKillRewards[i].item(), at, BattleDropType::Enemy);
  }
}

void EquipmengEff::HappenCrit(ActorBase& target) {
  for (const EquipmengEffData& effect : datas) {
    // Alive is asked again for each effect, so a target that dies midway gets no further buffs.
    if (effect.Confition() != Condition::Crit || effect.EffType() != Type::Buff || !target.Alive()) continue;
    Report(Happening::WornEffect, effect.Table->Id, &hero());
    target.AddBuff(effect.Table->BuffList, &hero());
  }
}

// ---- Hurts

void EquipmengEff::BeHurt(int32_t dmg) {
  for (EquipmengEffData& effect : datas) {
    if (effect.Confition() != Condition::Hurt) continue;
    const Type type = effect.EffType();
    // The type is tested before Trigger, which would otherwise start the cooldown of an effect
    // that does nothing here. The 0 makes Param1 the cooldown.
    if ((type == Type::Buff || type == Type::Invincible) && effect.Trigger(0)) {
      effect.GiveBuffs();
      if (type == Type::Invincible) effect.ShowTips();
    } else if (type == Type::ShockWave && effect.Trigger(kHurtShockWaveCooldown)) {
      effect.ShockWave();
      effect.ShowTips();
    }
  }
  // A second pass, so the Hurt effects have all answered before the damage is added to any running
  // loss.
  for (EquipmengEffData& effect : datas)
    if (effect.Confition() == Condition::HpLose) effect.HpLose(dmg);
}

void EquipmengEff::BulletHurtEvent() {
  const auto* wave = GetData(Condition::RangeDmgReductioning, Type::SuperShockWave);
  // ApplyAtOnce sets this rate from a RangeDmgReduction effect, so the wave needs that one as
  // well.
  if (wave && hero().BulletDmgRate_EquipEff > 0) wave->SuperShockWave();
}

void EquipmengEff::ShildDestory() {
  // Under these two conditions a ShieldBuff effect grants a shield. Which of them granted the lost
  // one is not recorded, so both may answer.
  for (const Condition condition : {Condition::KillEnemyCount, Condition::KillEliteBoss}) {
    const auto* effect = GetData(condition, Type::ShieldBuff);
    if (!effect) continue;
    effect->OfferBuffs();
    effect->ShowTips();
  }
  // KillBossOrElite gave only the shield for this type; the wave is released here, when the shield
  // goes.
  if (const auto* wave = GetData(Condition::KillEliteBoss, Type::ShieldShockWave)) {
    wave->ShockWave();
    wave->ShowTips();
  }
}

// ---- Help

void EquipmengEff::PickFood() {
  if (const auto* boon = GetData(Condition::PickFood, Type::Buff)) boon->GiveBuffs();
  if (const auto* wave = GetData(Condition::PickFood, Type::ShockWave)) {
    wave->ShockWave();
    wave->ShowTips();
  }
}

// Death has taken all his buffs, so those that hold by his hit points must be given anew.
void EquipmengEff::Resurrected() {
  // With InUse cleared, the next UpdateEquipmentEffect1S sees a change and gives them; otherwise
  // HoldBuffs would return early.
  for (EquipmengEffData& effect : datas) effect.ForgetBuffs();
  GiveBuffsOfAll(Condition::Resurrection);
}

void EquipmengEff::GetInspireBuff() {
  // GiveBuffs skips the way through the hero's AddBuff that OfferBuffs takes, where a buff may
  // inspire him and lead back here.
  if (const auto* boon = GetData(Condition::GetBuff, Type::Buff)) boon->GiveBuffs();
}

void EquipmengEff::GetInvincibleState() { GiveBuffsOfAll(Condition::Invincible); }
