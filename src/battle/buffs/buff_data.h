#pragma once
// One active buff on one actor: its row, its source, its stacks and end time, and the effect that shows it.
// The actor's Buff owns it and reuses it after its removal, so remember one by LifeRef.
#include "data/heroes/actor_attribute.h"
#include "framework/base.h"

class ActorBase;
class BaseWeapon;
class Effect;
struct AttributeChange;
struct DRBuff;

enum class BuffType {
  None = 0,
  SpeedSlow = 1,
  Bleeding = 2,
  Burn = 3,
  Vertigo = 4,  // stun
  Freeze = 5,
  Recovery = 100,
  PowerUp = 101,
  PowerDown = 102,
  Invincible = 103,
  Attact = 104,  // taunt
  Risist = 105
};
enum class BuffOverType { Time = 0, BeHurt = 1, External = 2 };
// What the ratio of damage over time is taken of.
enum class BuffSourceAttr {
  AttackerAtk = 1,
  AttackerMaxHp = 2,
  SelfAtk = 3,
  SelfMaxHp = 4,
  AttackerCurHp = 5
};

// Reads a cell of PowerChange or FixedPowerChange, "attribute_value". Anything else gives attribute 0.
AttributeChange AnalysisTableAttribute(std::string_view text);

class BuffData : public Living {
 public:
  BuffType buffType = BuffType::None;
  const DRBuff* buffTable = nullptr;  // the latest row that was merged in
  double EndTime = 0;                 // game time at which it ends or loses a stack
  int32_t CurOverlayTimes = 1;        // stacks
  int32_t Value = 0;                  // flat amount per stack and tick
  float RatioValue = 0;               // share of the source value per stack and tick
  float DamageSourceValue = 0;
  LifeRef<ActorBase> Atker;
  Ref<BaseWeapon> parentWeapon;
  ActorAttribute Attribute = ActorAttribute::Count;  // of the row's PowerChange
  BuffType ResistBuffType = BuffType::None;          // these two: what a resist buff wards off
  ActorAttribute ResistAttribute = ActorAttribute::Count;

  BuffOverType overType() const;
  float getAtkerCurHp() const;
  bool Resists(BuffType type, ActorAttribute attribute) const;
  static ActorAttribute getBuffAttribute(const DRBuff& row);  // Count when it has no PowerChange

  void SetAttaker(ActorBase* atker, BaseWeapon* weapon);
  void ResetEndTime();                     // the whole duration from now, but never an earlier end
  float GetBuffTime(float seconds) const;  // as the owner's attributes and the tower change it
  void SetOverlayTimes(int32_t stacks);    // and shows them
  // Whatever can hurt most counts for all stacks, so that nobody's fire puts out a hotter one.
  void AddStack(const DRBuff& row, ActorBase* atker, BaseWeapon* weapon);
  void SubOverlayTimes();                         // one stack less, with a new duration
  bool TriggerBuff(float seconds);                // true when a tick is due
  void UpdateTable(const DRBuff& row, bool add);  // takes the row; its amounts are added or replace the old
  // Flashes the effect of a resisted buff above the owner.
  static void PlayResistEffect(ActorBase& owner, std::string_view name);

 private:
  friend class Buff;
  void Begin(const DRBuff& row, ActorBase& owner);
  void Clear();
  float getBuffEndTime() const;
  float SourceOf(const DRBuff& row, const ActorBase* atker, const BaseWeapon* weapon) const;
  void CreateBuffEffect();
  void MountEffect(Effect& effect);
  void CheckResistBuff();

  ActorBase* owner_ = nullptr;
  float curTriggerTime = 0;
  float change_ = 0;  // of an attribute buff: what it puts into its slot, all stacks together
  ActorAttribute changed_ = ActorAttribute::Count;
  LifeRef<Effect> buffEffect;
};
