#pragma once
// Parameters of the screens that explain weapons.
#include "util/table.h"

struct DREquipmentEff;
struct DRWeapon;

namespace Utils::UIParameter {

struct UISkillInfo {
  Row<DRWeapon> weapn{};
  int32_t Starlevel = 0;
};

struct UICheckWeaponInfo {
  std::vector<Row<DRWeapon>> weaponlist;
  bool isFuncPet = false;
};

struct UIPassiveWeaponUnLockEffect {
  Row<DREquipmentEff> EquipEffectTable{};
  int32_t WeaponLevel = 0;
  Row<DRWeapon> weaponTable{};
};

}  // namespace Utils::UIParameter
