#pragma once
// One equipment effect on a hero: its row, its counters and its cooldown, and what it does when the hero's
// EquipmengEff tells it of an event.
#include <optional>

#include "data/equipment/equipment_eff_types.h"
#include "engine/core/describe.h"
#include "framework/base.h"
#include "tables/equipment_tables.h"
#include "util/table.h"

class Hero;

// How far an effect has come, which lasts when the game is closed.
struct EquipmentEffProgress {
  int32_t id = 0;  // of its row, in the save
  int32_t killEnemyAmout = 0;
  int64_t loseHPVal = 0;
  float upAttributeValue = 0;
  float MoveDistance = 0, curMovetime = 0;
  float cooldown = 0;  // seconds left, in the save
  DESCRIBE(id, killEnemyAmout, loseHPVal, upAttributeValue, MoveDistance, curMovetime, cooldown)
};

class EquipmengEffData : public EquipmentEffProgress {
 public:
  EquipmengEffData(Row<DREquipmentEff> row, Hero& hero) : Table(row), hero_(&hero) {}

  Row<DREquipmentEff> Table;  // a better row of its group replaces it; the counters stay
  EquipmentEffCondition Confition() const { return EquipmentEffCondition(Table->Condition); }
  EquipmentEffType EffType() const { return EquipmentEffType(Table->Type); }

  // False while it cools down. Otherwise true, and it cools down for so many seconds; 0 stands for Param1.
  bool Trigger(float seconds);
  void HoldBuffs(bool on);  // gives the row's buffs, or takes them back
  void ForgetBuffs();       // the hero has lost them
  void GiveBuffs() const;   // straight into his buffs
  void OfferBuffs() const;  // by way of his resistances, and they may inspire him
  void ShowTips() const;
  EquipmentEffProgress Progress() const;  // for the save
  void Resume(const EquipmentEffProgress& saved);

  // Events.
  void UpdateMoveDis();
  void UpdateMove(float seconds);
  void UpdatekillEnemyCount();
  void KillBossOrElite() const;
  void HpLose(int32_t dmg);

  // What it puts on the field.
  void Lighting() const;
  void SuperShockWave() const;
  void ShockWave() const;
  void RangeDmg(Vec2 at) const;
  void MagicField(Vec2 at) const;
  void FollowMagicField() const;

 private:
  template <class T, class Init>
  void Emit(Vec2 at, Init init) const;
  void Acted() const;
  void RaiseAttribute();
  void Heal() const;

  Hero* hero_;          // owns this
  double NextTime = 0;  // game time at which it has cooled down
  bool InUse = false;   // the hero holds `buffs`
  IntList buffs;
  std::optional<Vec2> LastActorPos;
};
