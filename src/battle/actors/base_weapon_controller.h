#pragma once
// Base of the weapon sets of heroes, enemies, pets and war machines: the weapons held, and the loads in
// flight.
#include <optional>

#include "engine/assets/template.h"
#include "framework/objects/component_base.h"
#include "util/table.h"

class BaseWeapon;
struct DRWeapon;

class BaseWeaponController : public GameComponent {
 public:
  Ref<Object> EquipRoot;                      // weapons hang below it; below this object when it is not set
  std::vector<Ref<BaseWeapon>> EquipWeapons;  // in the order added

  Object& WeaponRoot() const { return EquipRoot ? *EquipRoot : object(); }

  // Counts loads per weapon id, so that a weapon is not created twice while its template loads.
  void AddLoadingAsset(int32_t weaponId);
  void RemoveLoadingAsset(int32_t weaponId);
  bool IsLoading(int32_t weaponId) const { return LoadingAsset.Has(weaponId); }
  bool IsLoading() const { return !LoadingAsset.empty(); }

  // True, with a warning, if the row names no template.
  static bool CheckWeaponTableObjNull(const DRWeapon& table);
  // The template that the row names; empty when it cannot be loaded. Whoever waits ends with the owner.
  static Task<engine::Prefab> LoadWeaponASync(Owner callbackOwner, const DRWeapon& table);
  DESCRIBE(EquipRoot)

 protected:
  BaseWeapon& PlaceWeapon(const engine::Prefab& prefab) const;  // throws for a template that is no weapon
  // The template of a weapon that this set will hold. No value when the loads were forgotten meanwhile.
  Task<std::optional<engine::Prefab>> LoadIntoSet(Row<DRWeapon> row);
  void ForgetLoads();
  void DestroyWeapons();  // and forgets the loads in flight

 private:
  IntMap LoadingAsset;       // weapon id → loads in flight
  uint32_t generation_ = 0;  // of loads: those of earlier ones are void
};
