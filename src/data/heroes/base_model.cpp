/*
 * Holds the attribute stores and turns worn pieces into values per origin. Derived models write
 * each source under its own Origin, and RatedAtk and RatedHp combine the totals when asked. Only
 * the attributes in kChangedOutsideBattle take effects from pieces here.
 */
#include "data/heroes/base_model.h"

#include <algorithm>
#include <cmath>

#include "data/equipment/piece_models.h"
#include "engine/core/log_book.h"
#include "tables/equipment_tables.h"
#include "tables/saturate.h"
#include "util/contains.h"

namespace {

using enum ActorAttribute;

// SetPieces and ClearEffects write exactly this list, and WornEffectCounts tests against it, so
// the three stay in step.
constexpr ActorAttribute kChangedOutsideBattle[] = {Ap, MaxHp, ApRate, MaxHpRate, EquipmentPercent_BaseValue};

template <class Stores>
auto* FindStore(Stores& stores, ActorAttribute type) {
  const auto found = stores.find(type);
  if (found == stores.end()) engine::LogError("错误的属性类型 " + std::string(engine::NameOf(type)));
  return found == stores.end() ? nullptr : &found->second;
}

}  // namespace

// Creates every store up front, as FindStore never adds one. Numbers that the enum skips therefore
// stay unknown attributes.
BaseModel::BaseModel() {
  for (const auto& member : EnumNames_(Count))
    if (ActorAttribute(member.value) != Count) AttributeData[ActorAttribute(member.value)];
}

void BaseModel::SetData(ActorAttribute type, Origin origin, float value) {
  if (auto* store = FindStore(AttributeData, type)) store->SetValue(origin, value);
}

void BaseModel::UpdateData(ActorAttribute type, Origin origin, float addValue) {
  if (auto* store = FindStore(AttributeData, type)) store->UpdateValue(origin, addValue);
}

float BaseModel::GetData(ActorAttribute type, Origin origin) const {
  const auto* store = FindStore(AttributeData, type);
  if (!store) return 0;
  // All has a slot in the store, but nothing is meant to be written there, so it must be answered
  // with the total.
  return origin == Origin::All ? store->GetValue() : store->GetOriginValue(origin);
}

void BaseModel::ResetData() {
  for (auto& [type, store] : AttributeData) store.Reset();
}

float BaseModel::RatedAtk() const {
  // The percentage raises only the Equip share. With 100 Ap in total, 40 of it from equipment, a
  // percentage of 0.5 and an ApRate of 0.1, the result is (100 + 20) * 1.1 = 132.
  const float bonus = GetData(Ap, Origin::Equip) * GetData(EquipmentPercent_BaseValue);
  return (GetData(Ap) + bonus) * (1 + GetData(ApRate));
}
float BaseModel::RatedHp() const { return GetData(MaxHp) * (1 + GetData(MaxHpRate)); }

void BaseModel::SetAtkAndHp(Origin origin, float atk, float hp) {
  SetData(Ap, origin, atk);
  SetData(MaxHp, origin, hp);
}

bool BaseModel::WornEffectCounts(float attribute) {
  return Contains(kChangedOutsideBattle, ActorAttribute(Saturate(attribute)));
}

bool BaseModel::PetEffectCounts(float attribute) {
  // Pets take the same attributes except the percentage on equipment.
  return WornEffectCounts(attribute) && ActorAttribute(Saturate(attribute)) != EquipmentPercent_BaseValue;
}

void BaseModel::ClearEffects(Origin origin) {
  for (const ActorAttribute attribute : kChangedOutsideBattle) SetData(attribute, origin, 0);
}

// Summed as doubles, so that the order of the pieces makes no difference.
void BaseModel::SetPieces(Origin origin, const PieceTotals& worn) {
  // Starts from the pieces' own attack and health, so an effect on Ap or MaxHp adds to them.
  std::map<ActorAttribute, double> gains{{Ap, double(worn.atk)}, {MaxHp, double(worn.hp)}};
  for (const int32_t id : worn.effects)
    if (const auto effect = Utils::Table::Load<DREquipmentEff>(id); effect && IsAttributeEffect(*effect))
      gains[ActorAttribute(Saturate(effect->Param1))] += effect->Param2;
  // An attribute without a gain is written as 0, which removes what earlier pieces left under this
  // origin. Gains on attributes outside the list are dropped.
  for (const ActorAttribute attribute : kChangedOutsideBattle)
    SetData(attribute, origin, float(gains[attribute]));
}
