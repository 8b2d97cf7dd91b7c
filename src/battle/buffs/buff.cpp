/*
 * Holds the buffs of one actor: adds, stacks, times and removes them. AddBuff looks for a running
 * instance of the type, while power changes go through AddAttributeChangeBuff, which looks for the
 * row instead. Tick ends or thins out what has expired and passes due damage and healing to the
 * owner. Power changes are mirrored in slots_, which RefreshSlot works out again when such a buff
 * comes, stacks or goes. InitBuff opens the slots and Clear closes them; while they are closed,
 * changes do not count.
 */
#include "battle/buffs/buff.h"

#include "battle/actors/actor_base.h"
#include "tables/enemy_tables.h"

namespace {

constexpr float kSlowedSpeed = 0.5f;

bool IsDmgBuff(BuffType type) { return type == BuffType::Bleeding || type == BuffType::Burn; }
bool IsOverlayBuff(BuffType type) { return IsDmgBuff(type) || type == BuffType::Risist; }

// The attribute that an attribute buff changes, and by how much for each stack.
AttributeChange GetChangeValue(const DRBuff& row, const ActorBase& owner) {
  const AttributeChange ratio = AnalysisTableAttribute(row.PowerChange);
  const AttributeChange fixed = AnalysisTableAttribute(row.FixedPowerChange);
  AttributeChange change;
  if (ratio.Attribute >= 1)
    change = {ratio.Attribute, owner.GetData(ActorAttribute(ratio.Attribute)) + ratio.Value};
  if (fixed.Attribute >= 1) change = {fixed.Attribute, change.Value + fixed.Value};
  if (ratio.Attribute >= 1 && fixed.Attribute >= 1 && ratio.Attribute != fixed.Attribute)
    LogWarning(engine::Format("{0} 固定属性和比率属性不符合 {1} - {2}",
                              {row.Name, std::to_string(ratio.Attribute), std::to_string(fixed.Attribute)}));
  return change.Value > 0 ? change : AttributeChange{};
}

}  // namespace

// ---- Adding

BuffData* Buff::AddBuff(int32_t id, ActorBase* atker) {
  const auto row = Utils::Table::Load<DRBuff>(id);
  return id >= 1 && row ? AddBuff(*row, atker, nullptr) : nullptr;
}

void Buff::AddBuff(const IntList& ids, ActorBase* atker) {
  for (int32_t id : ids) AddBuff(id, atker);
}

// Rows of one type share one instance, except for attribute buffs.
BuffData* Buff::AddBuff(const DRBuff& row, ActorBase* atker, BaseWeapon* weapon) {
  const auto type = BuffType(row.BuffType);
  if (type == BuffType::PowerUp || type == BuffType::PowerDown) return AddAttributeChangeBuff(row);

  BuffData* data = GetCacheBuff(type);
  if (!data) {
    data = &NewInstance(row);
    data->SetAttaker(atker, weapon);
    // Afterwards, because what answers it may prolong the protection.
    if (type == BuffType::Invincible) owner_.GetInvincibleState();
  } else if (!IsOverlayBuff(type)) {
    // Another row of the same type may have come in, so the instance takes it over before its time
    // is renewed.
    data->buffTable = &row;
    data->ResetEndTime();
  } else {
    data->AddStack(row, atker, weapon);
  }
  return data;
}

BuffData* Buff::AddAttributeChangeBuff(const DRBuff& row) {
  const AttributeChange change = GetChangeValue(row, owner_);
  BuffData* data = GetTargetBuff(row.Id);
  if (!data) {
    data = &NewInstance(row);
    data->changed_ = change.Attribute >= 1 ? ActorAttribute(change.Attribute) : ActorAttribute::Count;
    data->change_ = change.Value;
    RefreshSlot(*data);
    return data;
  }
  // Starting from one stack, a change of 5 and OverlayTimes of 3 take the value through 5, 10 and
  // 15; a further buff just renews the time.
  if (data->CurOverlayTimes < row.OverlayTimes) {
    data->SetOverlayTimes(data->CurOverlayTimes + 1);
    data->change_ += change.Value;
    RefreshSlot(*data);
  }
  data->ResetEndTime();
  return data;
}

BuffData& Buff::NewInstance(const DRBuff& row) {
  // Instances belong to instances_ and move between Buffs and spare_. A pointer to one stays valid
  // after the buff is removed, but may by then stand for another buff.
  if (spare_.empty()) spare_.push_back(instances_.emplace_back(MakeOwn<BuffData>()).get());
  BuffData& data = *Buffs.emplace_back(spare_.back());
  spare_.pop_back();
  data.Begin(row, owner_);
  return data;
}

float* Buff::SlotOf(const BuffData& data) {
  if (!slotsOpen_ || size_t(data.changed_) >= slots_.size()) return nullptr;
  Change& slot = slots_[size_t(data.changed_)];
  return data.buffType == BuffType::PowerUp ? &slot.up : &slot.down;
}

// Of the buffs that change one attribute the same way, the strongest counts.
void Buff::RefreshSlot(const BuffData& changed) {
  // Worked out anew from the whole list, so a removal needs no undo: of 5 and 8 the slot holds 8,
  // and when the 8 goes it falls back to 5.
  float* slot = SlotOf(changed);
  if (!slot) return;
  *slot = 0;
  for (const BuffData* data : Buffs)
    if (SlotOf(*data) == slot) *slot = std::max(*slot, data->change_);
}

// ---- Ticking and removing

void Buff::Tick(float seconds) {
  // Buffs that are added during the pass wait for the next one.
  size_t i = 0;
  // The count in left is taken at the start. A removed buff moves the next into its place, so i
  // stays put; the test against the size ends the pass if an effect on the owner has emptied the
  // list.
  for (size_t left = Buffs.size(); left > 0 && i < Buffs.size(); --left) {
    BuffData& data = *Buffs[i];
    const bool expired = data.overType() == BuffOverType::Time && data.EndTime <= Now().game;
    // A stacking buff with two or more stacks loses one instead of ending. In the pass in which
    // its time has run out it does no damage.
    if (expired && !(IsOverlayBuff(data.buffType) && data.CurOverlayTimes >= 2)) {
      DeleteBuffData(&data);
      continue;
    }
    ++i;
    if (expired)
      data.SubOverlayTimes();
    else if (IsDmgBuff(data.buffType) && data.TriggerBuff(seconds))
      owner_.BuffDamage(data);
    else if (data.buffType == BuffType::Recovery && data.TriggerBuff(seconds))
      owner_.BuffTreatment(data);
  }
}

void Buff::BeHurt() {
  // Runs backwards, since a removal shifts the entries behind it.
  for (size_t i = Buffs.size(); i-- > 0;)
    if (Buffs[i]->overType() == BuffOverType::BeHurt) DeleteBuffData(Buffs[i]);
}

void Buff::DeleteBuffData(int32_t id) { DeleteBuffData(GetTargetBuff(id)); }

void Buff::DeleteBuffData(BuffData* data) {
  if (std::erase(Buffs, data) == 0) return;
  // Stands between the two: the buff must be out of the list, but still know its attribute.
  RefreshSlot(*data);
  data->Clear();
  spare_.push_back(data);
}

void Buff::ClearAllBuff() {
  while (!Buffs.empty()) DeleteBuffData(Buffs.back());
}

void Buff::Clear() {
  ClearAllBuff();
  slotsOpen_ = false;
}

void Buff::InitBuff() {
  slots_ = {};
  slotsOpen_ = true;
}

// ---- Queries

BuffData* Buff::GetTargetBuff(int32_t id) const {
  const auto found = std::ranges::find_if(Buffs, [id](BuffData* data) { return data->buffTable->Id == id; });
  return found == Buffs.end() ? nullptr : *found;
}

BuffData* Buff::GetCacheBuff(BuffType type) const {
  for (BuffData* data : Buffs)
    if (data->buffType == type) return data;
  return nullptr;
}

bool Buff::IsNegativeBuff() const {
  return std::ranges::any_of(Buffs, [](BuffData* data) { return data->buffTable->Negative; });
}

int32_t Buff::getBurnBuffID() const {
  const BuffData* burn = GetCacheBuff(BuffType::Burn);
  return burn ? burn->buffTable->Id : 0;
}

float Buff::SpeedSlowDown() const {
  // Paralysis goes before slowing: with both, the factor is 0 and not 0.5.
  if (IsParalysed()) return 0;
  return Has(BuffType::SpeedSlow) ? kSlowedSpeed : 1;
}
