#pragma once
// The columns ConditionType and Type of the table PetEffect.

enum class PetEffectConfition { None, Always, HeroLevUp, HPGreater, HpLess };
enum class PetEffectType {
  None,
  Passive,
  HeroAttribute,
  PetAttribute,
  PetSelfAttribute,
  UnLockWeaponEffect,
  ReplaceWeapon,  // does nothing
  InitWeaponLevel
};
