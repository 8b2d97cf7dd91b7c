#pragma once
// Base of the weapons that summoned units carry. It finds the unit and taunts enemies: they walk to the unit
// until they are released, at the latest when it dies.
#include "battle/projectiles/hits.h"
#include "battle/units/summon_item.h"
#include "battle/weapons/hero_weapon.h"

class UnitWeapon : public HeroWeaponBase {
 public:
  SummonItem* OwnerActor() const;  // null if somebody else carries it
  void WeaponDestoryEvent() override { StopAttractEnemy(); }
  bool IsTimeStop() const override;  // units are spared with the hero who called them

 protected:
  SummonBaseWeapon* Summoner() const;           // may be null
  Hits AroundUnit(int32_t count) const;         // the first so many within the radius ExplodeRange()
  bool Attract(Enemy& enemy, int32_t buff_id);  // false: its kind is immune
  void StopAttractEnemy();

 private:
  std::vector<LifeRef<Enemy>> enemys;
  Vec2 called_to_;  // where they walk
  DESCRIBE_MORE(HeroWeaponBase)
};
