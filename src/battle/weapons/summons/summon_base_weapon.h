#pragma once
// Base of the hero weapons that call units onto the field. It holds their row of the SkillSummon table, keeps
// their number within a cap, writes them into the fight's save and brings them back when it is continued.
#include "battle/projectiles/hits.h"
#include "battle/units/summon_item.h"
#include "battle/weapons/casting_weapon.h"

struct SaveFightData;

class SummonBaseWeapon : public CastingWeapon {
 public:
  Row<DRSkillSummon> SummonTable;            // without one nothing is summoned
  std::vector<LifeRef<SummonItem>> summons;  // the living ones that count towards the cap, oldest first

  // Raised by cards and gems; they count for units that are summoned afterwards.
  float _hpAddition = 0;
  int32_t _SummonAmount = 0;
  float _SummonAmountRate = 0;

  float HpAddition() const { return std::max(1 + _hpAddition, 0.0f); }
  float durationRate() const { return 1 + effectExistTimeRate; }
  int32_t SummonMaxAmount() const;
  bool FieldIsFull() const;   // the next unit takes the place of the oldest
  int32_t SummonAtk() const;  // of a unit that is summoned now

  // Lets a unit hurt all enemies around it in this weapon's name, and returns them.
  Hits StrikeAround(SummonItem& unit, float radius, int32_t dmg);

  // Called by its units.
  virtual void OnTakeDmg(SummonItem& /*unit*/, ActorBase& /*attacker*/) {}
  void OnDead(SummonItem& unit);

 protected:
  using Born = std::function<void(SummonItem&)>;

  void OnEquip() override;  // kinds call it first
  // Shows `look` on a free spot, or on that of the oldest unit, which has to make room. Calls
  // SummonArrives() after the delay.
  Task<> Summon(std::string look, float delay);
  virtual void SummonArrives(Vec2 at) = 0;
  virtual void SummonDied(SummonItem& unit) = 0;  // not called for split-off units
  // Creates a unit whatever the cap; `born` lists it in `summons` if it counts. An empty name is ResName().
  void CrateSummonEntity(Vec2 at, const std::string& res, Born born);
  void HealSummons(float rate);

 private:
  void Save(SaveFightData* data);
  void Restore(const SaveFightData* data);

  int32_t arriving_ = 0;  // their look is showing
  DESCRIBE_MORE(CastingWeapon)
};
