#include "data/heroes/base_model.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log_book.h"
#include "util/saturate.h"

namespace {

using enum ActorAttribute;

template <class Stores>
auto* FindStore(Stores& stores, ActorAttribute type) {
  const auto found = stores.find(type);
  if (found == stores.end()) engine::LogError("错误的属性类型 " + std::string(engine::NameOf(type)));
  return found == stores.end() ? nullptr : &found->second;
}

}  // namespace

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
  return origin == Origin::All ? store->GetValue() : store->GetOriginValue(origin);
}

void BaseModel::ResetData() {
  for (auto& [type, store] : AttributeData) store.Reset();
}

float BaseModel::RatedAtk() const { return GetData(Ap) * (1 + GetData(ApRate)); }
float BaseModel::RatedHp() const { return GetData(MaxHp) * (1 + GetData(MaxHpRate)); }

void BaseModel::SetAtkAndHp(Origin origin, float atk, float hp) {
  SetData(Ap, origin, atk);
  SetData(MaxHp, origin, hp);
}

bool BaseModel::CountsOutsideBattle(float attribute) {
  const auto type = ActorAttribute(Saturate(attribute));
  return type == Ap || type == MaxHp || type == ApRate || type == MaxHpRate;
}

void BaseModel::AddEffect(Origin origin, float attribute, float amount) {
  if (CountsOutsideBattle(attribute)) UpdateData(ActorAttribute(int32_t(attribute)), origin, amount);
}

void BaseModel::ClearRates(Origin origin) {
  SetData(ApRate, origin, 0);
  SetData(MaxHpRate, origin, 0);
}
