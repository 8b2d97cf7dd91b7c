#pragma once
// The parameter of the pop-up that announces the effect which a level of a passive weapon unlocks.
#include "util/table.h"

struct DREquipmentEff;
struct DRWeapon;

namespace Utils::UIParameter {

struct UIPassiveWeaponUnLockEffect {
  int32_t WeaponLevel = 0;
  Row<DRWeapon> weaponTable{};
  Row<DREquipmentEff> EquipEffectTable{};  // may be missing
};

}  // namespace Utils::UIParameter
