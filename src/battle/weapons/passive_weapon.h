#pragma once
// A weapon that fires nothing. Each of its levels gives its owner a bonus, for all weapons or for the pair
// that it belongs to, and some levels unlock an equipment effect.
#include "battle/weapons/base_weapon.h"

class PassiveWeapon : public BaseWeapon {
 public:
  int32_t index = 0;     // among its owner's passive weapons
  IntMap LockEquEffs;    // level → effect, for those still locked
  IntList equipEffList;  // the effects it has unlocked

  void InitData(int32_t slot) override;
  int32_t MaxLevel() const override;  // an effect may raise it later

 protected:
  void GetData() override;  // adds this level's bonus, so it runs once for every level
  bool MainWeapon() const override { return false; }

 private:
  void UnlockDueEffects();

  DESCRIBE_MORE(BaseWeapon)
};
