#pragma once
// The buffs on one actor. It applies the stacking rules, ticks damage over time and healing, lets buffs
// expire, and keeps the attribute changes that the actor's getters add.
#include <array>

#include "battle/buffs/buff_data.h"

class Buff {
 public:
  explicit Buff(ActorBase& owner) : owner_(owner) {}
  Buff(const Buff&) = delete;

  // These skip the actor's own admission check; weapons go through ActorBase::AddBuff.
  BuffData* AddBuff(const DRBuff& row, ActorBase* atker, BaseWeapon* weapon);
  BuffData* AddBuff(int32_t id, ActorBase* atker);  // null without such a row
  void AddBuff(const IntList& ids, ActorBase* atker);

  void Tick(float seconds);  // the owner may die in it
  void BeHurt();             // removes the buffs that end when the owner is hurt
  void DeleteBuffData(BuffData* data);
  void DeleteBuffData(int32_t id);
  void ClearAllBuff();
  void Clear();     // at death: attribute buffs change nothing until InitBuff
  void InitBuff();  // at revival

  bool Has(BuffType type) const { return GetCacheBuff(type); }
  bool IsInvincible() const { return Has(BuffType::Invincible); }
  bool IsFreezeBuff() const { return Has(BuffType::Freeze); }
  bool IsVertigoBuff() const { return Has(BuffType::Vertigo); }
  bool IsParalysed() const { return IsVertigoBuff() || IsFreezeBuff(); }
  bool IsBleeding() const { return Has(BuffType::Bleeding); }
  bool IsNegativeBuff() const;
  int32_t getBurnBuffID() const;  // 0 without a burn
  float SpeedSlowDown() const;    // factor on the move speed

  // The first instance of this row or type; may be null.
  BuffData* GetTargetBuff(int32_t id) const;
  BuffData* GetCacheBuff(BuffType type) const;
  const std::vector<BuffData*>& GetBuffs() const { return Buffs; }  // the live list, in the order added

  float GetUpData(ActorAttribute type) const { return Slot(type).up; }
  float GetDownData(ActorAttribute type) const { return Slot(type).down; }
  float GetBuffData(ActorAttribute type) const {
    return Buffs.empty() ? 0 : GetUpData(type) - GetDownData(type);
  }

 private:
  struct Change {
    float up = 0;
    float down = 0;
  };
  Change Slot(ActorAttribute type) const {
    return size_t(type) < slots_.size() ? slots_[size_t(type)] : Change{};
  }
  BuffData& NewInstance(const DRBuff& row);
  BuffData* AddAttributeChangeBuff(const DRBuff& row);
  float* SlotOf(const BuffData& data);
  void RefreshSlot(const BuffData& changed);

  ActorBase& owner_;
  std::vector<BuffData*> Buffs;
  std::vector<BuffData*> spare_;
  std::vector<Own<BuffData>> instances_;  // owns those of both lists
  bool slotsOpen_ = true;
  std::array<Change, size_t(ActorAttribute::Count)> slots_{};
};
