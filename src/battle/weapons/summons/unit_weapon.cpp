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

void UnitWeapon::Attract(Enemy& enemy, int32_t buff_id) {
  if (enemy.IsDead || enemy.tableData->CanBeTaunt) return;  // despite its name the column marks the immune
  Afflict(enemy, buff_id, Summoner());
  enemy.SetStationData(true, owner()->WPosition());
  enemys.push_back(enemy);
}

void UnitWeapon::StopAttractEnemy() {
  for (const LifeRef<Enemy>& enemy : enemys)
    if (enemy) enemy->SetStationData(false, TheBattle().GetEnemyMoveDir());
  enemys.clear();
}
