/*
 * Loads weapon templates, places copies below the weapon root and destroys them again. LoadIntoSet
 * counts a load by weapon id before it waits and uncounts it on arrival. ForgetLoads raises the
 * generation, which voids loads still in flight.
 */
#include "battle/actors/base_weapon_controller.h"

#include "battle/weapons/base_weapon.h"
#include "framework/loading/data_loader.h"
#include "framework/paths.h"

void BaseWeaponController::AddLoadingAsset(int32_t weaponId) { LoadingAsset.Add(weaponId, 1); }

void BaseWeaponController::RemoveLoadingAsset(int32_t weaponId) {
  int32_t* count = LoadingAsset.Find(weaponId);
  // An id is erased at zero, because IsLoading without an id only asks whether the map is empty.
  if (count && --*count == 0) LoadingAsset.Erase(weaponId);
}

bool BaseWeaponController::CheckWeaponTableObjNull(const DRWeapon& table) {
  if (!table.WeaponObj.empty()) return false;
  LogWarning(std::to_string(table.Id) + " 没有对应的武器资源");
  return true;
}

Task<engine::Prefab> BaseWeaponController::LoadWeaponASync(Owner callbackOwner, const DRWeapon& table) {
  std::string path = std::string(Const::Path::PrefabEntity::WeaponObjPath) + "/" + table.WeaponObj;
  return ClientEntry::DataLoader()->LoadData(std::move(callbackOwner), std::move(path));
}

Task<std::optional<engine::Prefab>> BaseWeaponController::LoadIntoSet(Row<DRWeapon> row) {
  const int32_t id = row->Id;
  // Taken before the wait, to be compared after it.
  const uint32_t generation = generation_;
  AddLoadingAsset(id);
  const engine::Prefab prefab = co_await LoadWeaponASync(*this, *row);
  // The counts were cleared meanwhile. Uncounting here could take away the count of a newer load
  // of the same weapon.
  if (generation != generation_) co_return std::nullopt;
  RemoveLoadingAsset(id);
  co_return prefab;
}

void BaseWeaponController::ForgetLoads() {
  LoadingAsset.clear();
  ++generation_;
}

BaseWeapon& BaseWeaponController::PlaceWeapon(const engine::Prefab& prefab) const {
  prefab.root->Get<BaseWeapon>();  // throws before anything is created
  Object& copy = prefab.New(&WeaponRoot());
  copy.SetLocalPosition({});
  copy.SetLocalScale(1);
  copy.SetLocalAngle(0);
  return copy.Get<BaseWeapon>();
}

void BaseWeaponController::DestroyWeapons() {
  // The list is emptied first, so weapon events that look at it find no half-destroyed set.
  for (const Ref<BaseWeapon>& weapon : std::exchange(EquipWeapons, {})) {
    if (!weapon) continue;
    weapon->WeaponDestoryEvent();
    weapon->object().Destroy();
  }
  ForgetLoads();
}
