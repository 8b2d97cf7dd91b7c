#pragma once
// The weapon sets of pets and war machines. Unlike a hero's set they create a weapon for every request.
#include "battle/actors/base_weapon_controller.h"
#include "battle/weapons/weapon_types.h"
#include "util/table.h"

class AllyWeaponControler : public BaseWeaponController {
 public:
  using Arrived = std::function<void(BaseWeapon&)>;

  bool UseWeaponing = false;  // a weapon fired by ManualEmitter is still at work

  // Nothing is called back for a weapon that cannot be loaded.
  void EquipWeaponASync(int32_t id, Arrived arrived, int32_t level = 0, CooldownCallback coolDown = {});
  void ClearEquipWeapon() { DestroyWeapons(); }
  BaseWeapon* FirstWeapon() const;  // null until it has arrived

  bool GetWeaponeHasEvolution(const DRWeapon& weapon) const;
  std::vector<BaseWeapon*> GetVaildNormalWeapons() const;  // all but those that have evolved
  void ManualEmitter(BaseWeapon& weapon);
  DESCRIBE_MORE(BaseWeaponController)

 protected:
  virtual WeaponActorType Side() const = 0;

 private:
  Task<> Load(Row<DRWeapon> row, Arrived arrived, int32_t level, CooldownCallback coolDown);
};

class PetWeaponControler : public AllyWeaponControler {
 public:
  bool LevUp();  // levels the first weapon up or evolves it; false when none is left to raise
  DESCRIBE_MORE(AllyWeaponControler)

 private:
  WeaponActorType Side() const override { return WeaponActorType::Pet; }
  void Evolve(BaseWeapon& weapon);
};

class WarMachineWeaponControler : public AllyWeaponControler {
  WeaponActorType Side() const override { return WeaponActorType::WarMachine; }
  DESCRIBE_MORE(AllyWeaponControler)
};
