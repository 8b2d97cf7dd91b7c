#include "battle/buffs/buff_data.h"

#include "battle/actors/actor_base.h"
#include "battle/effects/effect.h"
#include "battle/modes/tower_run.h"
#include "battle/weapons/base_weapon.h"
#include "tables/enemy_tables.h"
#include "tables/tower_tables.h"

namespace {

using Const::TableDefine::Skill::BuffResistanceType;

constexpr float kResistEffectSeconds = 1.5f;
// Keys of the column ResistBuffOrAtt.
constexpr int32_t kResistedType = 1;
constexpr int32_t kResistedAttribute = 2;

// The attribute of an enemy that lengthens a buff on it. `changed` is Count for a row that holds for any.
struct DurationBonus {
  BuffType type;
  ActorAttribute changed;
  ActorAttribute seconds;
};
constexpr DurationBonus kDurationBonuses[] = {
    {BuffType::SpeedSlow, ActorAttribute::Count, ActorAttribute::SlowDownSpeedDurationUp},
    {BuffType::Bleeding, ActorAttribute::Count, ActorAttribute::BleedDurationUp},
    {BuffType::Burn, ActorAttribute::Count, ActorAttribute::BurnDurationUp},
    {BuffType::Vertigo, ActorAttribute::Count, ActorAttribute::VertigoDurationUp},
    {BuffType::Freeze, ActorAttribute::Count, ActorAttribute::FreezeDurationUp},
    {BuffType::PowerDown, ActorAttribute::Ap, ActorAttribute::AtkDownDurationUp},
    {BuffType::PowerDown, ActorAttribute::ApRate, ActorAttribute::AtkDownDurationUp},
    {BuffType::PowerDown, ActorAttribute::EntityMoveSpeed, ActorAttribute::SlowDownSpeedDurationUp},
    {BuffType::PowerDown, ActorAttribute::EntityMoveSpeedRate, ActorAttribute::SlowDownSpeedDurationUp},
};

}  // namespace

AttributeChange AnalysisTableAttribute(std::string_view text) {
  AttributeChange change;
  const bool reads = std::ranges::count(text, AttributeChange::kForm.by) == 1 &&
                     ReadPart(engine::TypeOf<AttributeChange>(), &change, text, AttributeChange::kForm);
  return reads ? change : AttributeChange{};
}

ActorAttribute BuffData::getBuffAttribute(const DRBuff& row) {
  const int32_t attribute = AnalysisTableAttribute(row.PowerChange).Attribute;
  return attribute >= 1 ? ActorAttribute(attribute) : ActorAttribute::Count;
}

// ---- Beginning and end

void BuffData::Begin(const DRBuff& row, ActorBase& owner) {
  owner_ = &owner;
  buffType = BuffType(row.BuffType);
  UpdateTable(row, false);
  CurOverlayTimes = 1;
  curTriggerTime = 0;
  SetAttaker(nullptr, nullptr);
  Attribute = getBuffAttribute(row);
  changed_ = ActorAttribute::Count;
  change_ = 0;
  ResistBuffType = BuffType::None;
  ResistAttribute = ActorAttribute::Count;
  if (buffType == BuffType::Risist) {
    ResistBuffType = BuffType(row.ResistBuffOrAtt.Get(kResistedType));
    ResistAttribute = ActorAttribute(row.ResistBuffOrAtt.Get(kResistedAttribute, int32_t(ResistAttribute)));
  }
  if (buffType == BuffType::Freeze && row.WeightFactor > 0)
    owner.ChangeRigidbodyMass(float(row.WeightFactor));
  EndTime = 0;
  ResetEndTime();
  CreateBuffEffect();
}

void BuffData::Clear() {
  EndLife();  // an effect that is still on its way is not shown
  if (buffType == BuffType::Freeze) owner_->ChangeRigidbodyMass(-1);
  Effect* effect = buffEffect.Get();
  if (!effect) return;
  if (buffType == BuffType::Risist) owner_->RemoveWeaponEntity(*effect);
  effect->Clear();
}

void BuffData::SetAttaker(ActorBase* atker, BaseWeapon* weapon) {
  Atker = atker;
  parentWeapon = weapon;
  DamageSourceValue = SourceOf(*buffTable, atker, weapon);
}

// What the row's ratio is taken of, at this moment.
float BuffData::SourceOf(const DRBuff& row, const ActorBase* atker, const BaseWeapon* weapon) const {
  const auto source = BuffSourceAttr(row.SourceAttr);
  if (source == BuffSourceAttr::SelfAtk) return float(owner_->Atk());
  if (source == BuffSourceAttr::SelfMaxHp) return float(owner_->MaxHp());
  if (!atker) return 0;
  if (source == BuffSourceAttr::AttackerMaxHp) return float(atker->MaxHp());
  if (source == BuffSourceAttr::AttackerCurHp) return float(atker->Hp);
  return float(weapon ? weapon->origin_damage() : atker->Atk());
}

float BuffData::getAtkerCurHp() const { return Atker ? float(Atker->Hp) : 0; }

// ---- Time and stacks

BuffOverType BuffData::overType() const { return BuffOverType(buffTable->OverType); }

void BuffData::ResetEndTime() { EndTime = std::max(EndTime, Now().game + GetBuffTime(buffTable->Time)); }

float BuffData::GetBuffTime(float seconds) const {
  seconds = std::max(0.0f, seconds + getBuffEndTime());
  const bool resistible =
      buffTable->Negative && BuffResistanceType(buffTable->ResistanceType) == BuffResistanceType::Time;
  if (!resistible) return seconds;
  const Row<DRChallengeData> floor = InBattle<TowerRun>().curTowerTable;
  return floor ? std::max(0.0f, seconds * (1 - float(floor->DebuffTimeReduce) / 100)) : seconds;
}

float BuffData::getBuffEndTime() const {
  if (!owner_->AsEnemy()) return 0;
  // Weapons lengthen it through the enemy's attributes; the tower's effects shorten it through buffs.
  const auto seconds = [this](ActorAttribute type) {
    return owner_->GetData(type) + owner_->buff.GetBuffData(type);
  };
  float extra = buffTable->Negative ? seconds(ActorAttribute::NegativeDurationUp) : 0;
  for (const DurationBonus& bonus : kDurationBonuses)
    if (bonus.type == buffType && (bonus.changed == ActorAttribute::Count || bonus.changed == Attribute))
      extra += seconds(bonus.seconds);
  return extra;
}

void BuffData::SetOverlayTimes(int32_t stacks) {
  CurOverlayTimes = stacks;
  if (buffEffect) buffEffect->SetOverlayTimes(stacks);
}

void BuffData::AddStack(const DRBuff& row, ActorBase* atker, BaseWeapon* weapon) {
  const auto most = [](const DRBuff& fire, float source) {
    return float(std::max(fire.OverlayTimes, 1)) * (float(fire.Damage) + fire.DamageRatio * source);
  };
  if (most(row, SourceOf(row, atker, weapon)) > most(*buffTable, DamageSourceValue)) {
    UpdateTable(row, false);
    SetAttaker(atker, weapon);
  } else if (CurOverlayTimes >= std::min(row.OverlayTimes, buffTable->OverlayTimes)) {
    return;
  }
  ResetEndTime();
  SetOverlayTimes(std::min(CurOverlayTimes + 1, std::max(buffTable->OverlayTimes, 1)));
}

void BuffData::SubOverlayTimes() {
  SetOverlayTimes(CurOverlayTimes - 1);
  ResetEndTime();
}

bool BuffData::TriggerBuff(float seconds) {
  curTriggerTime += seconds;
  if (curTriggerTime < buffTable->TriggerTime) return false;
  curTriggerTime -= buffTable->TriggerTime;
  return true;
}

void BuffData::UpdateTable(const DRBuff& row, bool add) {
  buffTable = &row;
  Value = row.Damage + (add ? Value : 0);
  RatioValue = row.DamageRatio + (add ? RatioValue : 0);
}

// ---- The effect on the owner

void BuffData::CreateBuffEffect() {
  if (owner_->IsDead) return;
  const EffectOptions options{.at = owner_->effectOffset,
                              .parent = owner_,
                              .scale = Vec2{owner_->mountEffectSize, owner_->mountEffectSize},
                              .autoReturn = false,
                              .type = EntityType::BuffEffect,
                              .owner = LifeOf(*this)};
  PlayEffect(buffTable->EffectRes, options, [this](Effect& effect) { MountEffect(effect); });
}

void BuffData::MountEffect(Effect& effect) {
  buffEffect = effect;
  effect.SetOverlayTimes(CurOverlayTimes);
  if (buffType != BuffType::Risist || !owner_->IsHero()) return;
  owner_->AddWeaponEntity(effect);
  CheckResistBuff();
}

// ---- Resisting

bool BuffData::Resists(BuffType type, ActorAttribute attribute) const {
  if (type == BuffType::Risist) return false;
  return (ResistBuffType != BuffType::None && type == ResistBuffType) ||
         (ResistAttribute != ActorAttribute::Count && attribute == ResistAttribute);
}

// A resist buff that finds what it wards off already there removes it, and is used up whole.
void BuffData::CheckResistBuff() {
  for (BuffData* other : owner_->buff.GetBuffs()) {
    if (!Resists(other->buffType, other->Attribute)) continue;
    PlayResistEffect(*owner_, other->buffTable->ResistEffect);
    owner_->DeleteBuff(other);
    owner_->DeleteBuff(this);
    return;
  }
}

void BuffData::PlayResistEffect(ActorBase& owner, std::string_view name) {
  PlayEffect(name, {.at = owner.HeadPos(), .autoReturn = false, .type = EntityType::BuffEffect},
             [](Effect& effect) { effect.AutoReturnPool(kResistEffectSeconds); });
}
