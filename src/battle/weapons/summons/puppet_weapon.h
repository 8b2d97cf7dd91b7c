#pragma once
// What a puppet carries. It fires nothing: it taunts the enemies around the puppet again and again. With the
// right card it also hits them when the puppet arrives, and drags the survivors in for as long as it stands.
#include "battle/weapons/summons/puppet_data.h"
#include "battle/weapons/summons/unit_weapon.h"

class PuppetSummonWeapon;

class PuppetWeapon : public HeroWeapon<PuppetData, UnitWeapon> {
 protected:
  void OnEquip() override;
  void UpdateWeapon() override {}
  void CustomUpdate() override;

 private:
  void AttractEnemy();
  void TowEnemy();

  Ref<PuppetSummonWeapon> ParentWeapon;
  float _curAttractTime = 0;
  std::vector<LifeRef<IAtkable>> TowEnemys;
  using Base = HeroWeapon<PuppetData, UnitWeapon>;
  DESCRIBE_MORE(Base)
};
