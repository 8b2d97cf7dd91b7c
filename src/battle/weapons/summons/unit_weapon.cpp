/*
 * Links a summoned unit's weapon to the weapon that called the unit, and manages its taunts.
 * Attract() sends an enemy to the unit's position and lists it; StopAttractEnemy() undoes that for
 * the whole list.
 */
#include "battle/weapons/summons/unit_weapon.h"

#include "battle/enemies/enemy.h"
#include "battle/scene/targets.h"
#include "battle/weapons/summons/summon_base_weapon.h"
#include "tables/enemy_tables.h"

SummonItem* UnitWeapon::OwnerActor() const { return dynamic_cast<SummonItem*>(owner()); }

SummonBaseWeapon* UnitWeapon::Summoner() const {
  const SummonItem* unit = OwnerActor();
  return unit ? unit->OwnerWeapon.Get() : nullptr;
}

bool UnitWeapon::IsTimeStop() const {
  const SummonBaseWeapon* summoner = Summoner();
  return summoner ? summoner->IsTimeStop() : HeroWeaponBase::IsTimeStop();
}

Hits UnitWeapon::AroundUnit(int32_t count) const {
  return Hits::From(InBattle<Targets>().GetPosAroundTargets(owner(), count, ExplodeRange(), AttackType()));
}

bool UnitWeapon::Attract(Enemy& enemy, int32_t buff_id) {
  const bool immune = enemy.tableData->CanBeTaunt;  // despite its name
  if (enemy.IsDead || immune) return false;
  Afflict(enemy, buff_id, Summoner());
  // The exact position is kept as a mark of whose taunt it is: StopAttractEnemy() compares it with
  // the enemy's moveDir.
  called_to_ = owner()->WPosition();
  enemy.SetStationData(true, called_to_);
  enemys.push_back(enemy);
  return true;
}

// Those whom another unit has taunted since stay with that one.
void UnitWeapon::StopAttractEnemy() {
  for (const LifeRef<Enemy>& enemy : enemys) {
    if (!enemy || enemy->moveDir != called_to_) continue;
    enemy->SetStationData(false, TheBattle().GetEnemyMoveDir());
    // The taunt buff would otherwise run on after the release, so its end is moved to the present.
    if (BuffData* mark = enemy->buff.GetCacheBuff(BuffType::Attact)) mark->EndTime = Now().game;
  }
  enemys.clear();
}
