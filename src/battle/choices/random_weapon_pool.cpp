/*
 * Fills a list of weapons when it is still empty, from the level's own list or else from the
 * weapon table, and in normal mode adds the weapons of supporting heroes. Each request filters
 * that list by group and by what the hero carries at that moment, swaps in an evolved form where
 * there is one, and draws from the rest. A condition that can change during the battle therefore
 * belongs in CanTake, while AppearCondition is asked only when the list is built.
 */
#include "battle/choices/random_weapon_pool.h"

#include "battle/battle.h"
#include "battle/scene/handbook_bonuses.h"
#include "battle/scene/party.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "battle/weapons/base_weapon.h"
#include "data/heroes/heroes.h"
#include "data/levels/levels.h"
#include "inventory.pb.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/weapon_tables.h"
#include "util/collections.h"
#include "util/random.h"

namespace {

using Appears = WeaponAppearConditions;

constexpr int32_t kLastOfferedLevel = 3;  // of a weapon that cannot evolve

Row<DRWeapon> WeaponRow(int32_t id) { return Utils::Table::Load<DRWeapon>(id); }

int32_t OwnWeapon(const Hero& hero) { return hero.FirstWeapon() ? hero.FirstWeapon()->ID() : hero.EquipID; }

bool AppearCondition(const DRWeapon& weapon, Hero& hero) {
  const auto appears = Appears(weapon.AppearConditions);
  // Decided before the hero's own weapon is considered, so in this mode even that one needs the
  // matching condition.
  if (TheBattle().gameMode == GameMode::RotaryCutter) return appears == Appears::InRotaryCutter;
  if (weapon.Id == OwnWeapon(hero) || hero.GetWeapon(weapon.Id)) return true;
  // The comparison is strict: a ConditionParam of 10 is not met when the last passed level is 10,
  // only from 11 on.
  if (appears == Appears::AfterLevel) return weapon.ConditionParam < Global<Levels>().LastPassLevelID();
  // WithRelatedWeapon passes for now. Whether the related weapon is carried can change, so
  // AppearConditionExclusive checks it at each request.
  return appears == Appears::Always || appears == Appears::WithRelatedWeapon;
}

bool AppearConditionExclusive(const DRWeapon& weapon, EquipWeaponsControler& carried) {
  if (Appears(weapon.AppearConditions) != Appears::WithRelatedWeapon) return true;
  const auto carries_first = [&](const IntList& ids) {
    return !ids.empty() && carried.GetWeapon(ids.front());
  };
  // Only the first id of each list counts, and an empty list never matches.
  return carries_first(weapon.Compose) || carries_first(weapon.CompositeResults);
}

bool Supports(const DRRole& role) {
  return std::ranges::any_of(Global<Heroes>().RoleInfo->support_list(), [&](const auto& entry) {
    return entry.second.support() && entry.second.role_id() == std::to_string(role.Id);
  });
}

bool CanTake(const DRWeapon& weapon, EquipWeaponsControler& carried) {
  if (carried.GetWeaponeHasEvolution(weapon) || !carried.CheckWeaponIfAddPool(weapon)) return false;
  if (!AppearConditionExclusive(weapon, carried) || carried.IsLoading(weapon.Id)) return false;
  const Party& party = InBattle<Party>();
  const int32_t level = party.GetWeaponLevel(weapon.Id);
  // With a maximum of 5, a passive at level 3 can still be taken and one at level 4 cannot.
  if (WeaponGroupType(weapon.Type) == WeaponGroupType::Passive)
    return level < party.GetPassiveMaxLevel(weapon.Id) - 1;
  if (carried.isUnEquipWeapon(weapon)) return false;
  // Must stay ahead of the level limit below, which would otherwise refuse a held weapon above
  // level 3 that passes this test.
  if (!weapon.Compose.empty() && carried.HasEvolutionWeapon(weapon)) return true;
  const BaseWeapon* held = carried.GetWeapon(weapon.Id);
  return !held || (level <= kLastOfferedLevel && held->GainsByLevel());
}

}  // namespace

Row<DRWeapon> RandomWeaponPool::GetRandomWeapon(WeaponGroupType type) {
  if (RandomWeaponPools.empty()) InitRandomPools();
  if (TheBattle().gameMode == GameMode::Normal)  // effects may unlock some at any time
    for (int32_t id : TheBattle().controlHero->UnLockWeaponInPoolDatas) AddDataToPools(WeaponRow(id));
  EquipWeaponsControler& carried = *TheBattle().controlHero->weaponControl;
  std::vector<Row<DRWeapon>> candidates;
  for (const Row<DRWeapon> weapon : RandomWeaponPools) {
    if (type != WeaponGroupType::None && WeaponGroupType(weapon->Type) != type) continue;
    if (!CanTake(*weapon, carried)) continue;
    // Without a Compose list there is nothing to ask for, and without an evolved row the weapon
    // itself stays the candidate.
    const Row<DRWeapon> evolved =
        weapon->Compose.empty() ? Row<DRWeapon>() : carried.CheckSuperWeaponAdd(*weapon);
    candidates.push_back(evolved ? evolved : weapon);
  }
  return Utils::RandomList(candidates);
}

void RandomWeaponPool::InitRandomPools() {
  const Battle& battle = TheBattle();
  Hero& hero = *battle.controlHero;
  if (!battle.Level->LevelWeapon.empty()) {
    // Forced, so that a ban cannot remove the hero's own weapon. The weapons listed by the level
    // skip AppearCondition but not the ban.
    AddWithPartners(OwnWeapon(hero), true);
    for (int32_t id : battle.Level->LevelWeapon) AddDataToPools(WeaponRow(id));
  } else {
    for (const DRWeapon& weapon : Utils::Table::LoadAll<DRWeapon>()) {
      const auto group = WeaponGroupType(weapon.Type);
      if (group != WeaponGroupType::Normal && group != WeaponGroupType::Passive) continue;
      if (AppearCondition(weapon, hero)) AddDataToPools(&weapon, weapon.Id == OwnWeapon(hero));
    }
  }
  if (battle.gameMode != GameMode::Normal) return;

  for (const DRRole& role : Utils::Table::LoadAll<DRRole>()) {
    if (!Supports(role)) continue;
    // The keys of SkillStar serve as weapon ids. These weapons bypass AppearCondition as well, but
    // a ban still applies.
    for (const auto& [weapon_id, stars] : role.SkillStar) AddWithPartners(weapon_id);
  }
}

void RandomWeaponPool::AddWithPartners(int32_t weaponId, bool force) {
  const Row<DRWeapon> weapon = WeaponRow(weaponId);
  if (!weapon) return;
  AddDataToPools(weapon, force);
  // The partners are added without `force`, so a ban can drop them even when the weapon itself is
  // forced.
  for (int32_t id : weapon->Compose) AddDataToPools(WeaponRow(id));
}

void RandomWeaponPool::AddDataToPools(Row<DRWeapon> weapon, bool force) {
  // Missing rows end here, which lets the callers pass the result of WeaponRow unchecked.
  if (weapon && (force || !InBattle<HandbookBonuses>().isBanWeapon(weapon->Id)))
    Utils::Collections::ListAdd(RandomWeaponPools, weapon);
}
