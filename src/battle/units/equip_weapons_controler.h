#pragma once
// The weapon set of a hero, the wall or a summon. It turns weapon rows into weapon objects, levels a weapon
// up when it is picked again, evolves it into its super form, and tells the card pages and the turntable what
// may still be offered. Weapon objects load over several frames; picks made meanwhile apply when they arrive.
// Levels count from 0.
#include <optional>

#include "battle/actors/base_weapon_controller.h"
#include "battle/weapons/weapon_types.h"
#include "util/table.h"

// One thing that the weapon turntable can give.
struct WeaponTurntablePool {
  int32_t WeaponID = 0;  // Const::MarqueeGold or MarqueePotion when no weapon is left
  int32_t Amount = 0;    // level-ups that it still offers
  bool super = false;    // an evolution
  bool operator==(const WeaponTurntablePool&) const = default;
};

struct EquipOptions {
  CooldownCallback coolDown{};                   // makes it the main weapon
  WeaponActorType type = WeaponActorType::None;  // None keeps the side that its template names
  bool temp = false;                             // an object of its own, which the set does not list
};

class EquipWeaponsControler : public BaseWeaponController {
 public:
  using Arrived = std::function<void(BaseWeapon*)>;  // gets null when the weapon cannot be had

  std::vector<Ref<BaseWeapon>> PassiveWeapons;  // in the order taken

  // Calls back at once when the set already holds the weapon, equipped or not.
  void EquipWeaponASync(int32_t id, Arrived arrived, EquipOptions options = {});
  void SetEquipWeapon(int32_t id, int32_t level, EquipOptions options = {}, Arrived arrived = {});

  // Takes a picked weapon, or levels the held one up. False: it is at its top level, or there is no slot.
  bool UpdateWeapon(Row<DRWeapon> weapon, bool countLimit);
  bool AddPickWeapon(Row<DRWeapon> weapon);  // found on the field; a refused one heals the hero instead

  void UnEquipWeapon(const DRWeapon& super);  // all that evolve into this one; they stay in the list
  void ClearEquipWeapon();                    // destroys all but the passive weapons

  // Evolution. The index is that of the present partner in the row's Compose list.
  std::optional<size_t> HasEvolutionWeapon(const DRWeapon& weapon) const;
  std::optional<size_t> WeaponCanEvolution(const DRWeapon& weapon) const;
  Row<DRWeapon> CheckSuperWeaponAdd(const DRWeapon& weapon) const;  // what it can evolve into now
  bool GetWeaponeHasEvolution(const DRWeapon& weapon) const;

  // Offers.
  std::vector<BaseWeapon*> GetVaildNormalWeapons() const;  // those that occupy a slot
  bool CheckWeaponIfAddPool(const DRWeapon& weapon) const;
  bool isUnEquipWeapon(const DRWeapon& weapon) const;  // held, but evolved away
  std::vector<WeaponTurntablePool> GetTurntablePools() const;
  void GetTurntableResults(const IntList& ids);

  BaseWeapon* GetWeapon(int32_t id) const;               // null when not held
  int32_t GetWeaponLevel(int32_t id) const;              // -1 when not held
  int32_t GetAfterLvWeapon(Row<DRWeapon> weapon) const;  // -1 when not equipped; a super weapon gives 1
  int32_t GetMainWeaponID() const;                       // 0 without one
  int32_t GetNormalWeaponCount() const;                  // equipped ones
  int32_t GetPassiveWeaponCount() const { return int32_t(PassiveWeapons.size()); }

  // ---- Unused: nothing in the game calls these
  void EquipRandomSuperWeapon(int32_t count);
  void UnEquipMainWeapon();
  void UnEquipDesignWeapon(int32_t id);  // the weapon, or else what it has evolved from
  bool HasWeapon(const DRWeapon& weapon) const { return Held(weapon); }
  bool IsNewWeapon(const DRWeapon& weapon) const { return !Held(weapon); }

  DESCRIBE_MORE(BaseWeaponController)

 private:
  // A weapon whose object is loading.
  struct Pending {
    int32_t extraPicks = 0;
    std::vector<Arrived> waiting;
  };
  Task<> Load(Row<DRWeapon> row, EquipOptions options, Arrived arrived);
  BaseWeapon* Create(const engine::Prefab& prefab, Row<DRWeapon> row, const EquipOptions& options);
  bool LevelUp(BaseWeapon& weapon);
  void Evolve(Row<DRWeapon> super);
  BaseWeapon* Held(const DRWeapon& weapon) const;

  engine::OrderedMap<int32_t, Pending> pending_;
};
