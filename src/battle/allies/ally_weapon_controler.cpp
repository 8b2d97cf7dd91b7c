/*
 * Loads, places and registers the weapons of pets and war machines, and raises those of pets. A
 * request runs as a coroutine, so the weapon joins EquipWeapons some time after EquipWeaponASync
 * has returned, and code that walks the list skips empty references. LevUp builds on the same
 * path: an evolution is a new request whose callback hands over the old damage total.
 */
#include "battle/allies/ally_weapon_controler.h"

#include "battle/weapons/base_weapon.h"
#include "util/contains.h"

REGISTER(PetWeaponControler);
REGISTER(WarMachineWeaponControler);

void AllyWeaponControler::EquipWeaponASync(int32_t id, Arrived arrived, int32_t level,
                                           CooldownCallback coolDown) {
  const auto row = Utils::Table::Load<DRWeapon>(id);
  if (row && !CheckWeaponTableObjNull(*row)) Spawn(Load(row, std::move(arrived), level, std::move(coolDown)));
}

Task<> AllyWeaponControler::Load(Row<DRWeapon> row, Arrived arrived, int32_t level,
                                 CooldownCallback coolDown) {
  const auto prefab = co_await LoadIntoSet(row);
  if (!prefab || !*prefab) co_return;

  BaseWeapon& weapon = PlaceWeapon(*prefab);
  weapon.weaponActor = Side();
  weapon.SetTableData(row, std::move(coolDown));
  EquipWeapons.push_back(weapon);
  if (level > 0) weapon.SetLevel(level);
  // Called last, so the receiver gets a weapon that is already in the set and has its table data
  // and level.
  if (arrived) arrived(weapon);
}

BaseWeapon* AllyWeaponControler::FirstWeapon() const {
  return EquipWeapons.empty() ? nullptr : EquipWeapons.front().Get();
}

bool AllyWeaponControler::GetWeaponeHasEvolution(const DRWeapon& weapon) const {
  if (WeaponGroupType(weapon.Type) != WeaponGroupType::PetNormal) return false;
  return std::ranges::any_of(EquipWeapons, [&](const Ref<BaseWeapon>& held) {
    // A weapon counts as evolved once one of its composite results is itself held.
    return held && Contains(weapon.CompositeResults, held->ID());
  });
}

std::vector<BaseWeapon*> AllyWeaponControler::GetVaildNormalWeapons() const {
  std::vector<BaseWeapon*> valid;
  for (const Ref<BaseWeapon>& weapon : EquipWeapons)
    if (weapon && !GetWeaponeHasEvolution(*weapon->tableData)) valid.push_back(weapon.Get());
  return valid;
}

void AllyWeaponControler::ManualEmitter(BaseWeapon& weapon) {
  weapon.CustomEmitter();
  // Without a duration there is nothing to wait for, and UseWeaponing stays as it was.
  if (weapon.useDurationTime() <= 0) return;
  UseWeaponing = true;
  CallAfter(weapon.useDurationTime(), [this] { UseWeaponing = false; });
}

bool PetWeaponControler::LevUp() {
  for (const Ref<BaseWeapon>& weapon : EquipWeapons) {
    if (!weapon || !weapon->isEquip || weapon->groupType != WeaponGroupType::PetNormal) continue;
    if (!weapon->LevMax() || weapon->tableData->CompositeResults.empty()) {
      weapon->Levelup();
      return true;
    }
    // Its evolution is already in the set, so the search moves on to the next weapon.
    if (GetWeaponeHasEvolution(*weapon->tableData)) continue;
    Evolve(*weapon);
    return true;
  }
  return false;
}

// The evolved weapon takes over the damage statistics and the cooldown bar.
void PetWeaponControler::Evolve(BaseWeapon& weapon) {
  const int32_t evolved = weapon.tableData->CompositeResults.front();
  uint64_t damage = 0;
  CooldownCallback coolDown;
  // Sums every equipped weapon that leads to the same result: totals of 300 and 200 give the heir
  // 500. The sum is taken before UnEquip because the loop counts equipped weapons only.
  for (const Ref<BaseWeapon>& base : EquipWeapons) {
    if (!base || !base->isEquip || !Contains(base->tableData->CompositeResults, evolved)) continue;
    damage += base->TotalDamage;
    coolDown = base->CoolDownCallback;
  }
  weapon.UnEquip();
  EquipWeaponASync(evolved, [damage](BaseWeapon& heir) { heir.InheritNormalDamage(damage); }, 0, coolDown);
}
