#pragma once
// What a ghost carries: a pulse of cold around it at every cooldown, whether or not an enemy is near. With
// the right card the ghost also blasts the enemies around it when it arrives, and taunts them for a while.
#include "battle/weapons/summons/ghost_data.h"
#include "battle/weapons/summons/unit_weapon.h"

class GhostSummonWeapon;

class GhostWeapon : public HeroWeapon<GhostData, UnitWeapon> {
 protected:
  void OnEquip() override;
  void UpdateWeapon() override;
  void Emitter() override;

 private:
  void Attackenemy();
  Task<> AttractEnemy();

  Ref<GhostSummonWeapon> ParentWeapon;
  using Base = HeroWeapon<GhostData, UnitWeapon>;
  DESCRIBE_MORE(Base)
};
