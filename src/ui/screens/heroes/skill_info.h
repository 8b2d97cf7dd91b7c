#pragma once
// The parameters of the screens that explain weapons.
#include <vector>

#include "util/table.h"

struct DRWeapon;

namespace Utils::UIParameter {

struct UISkillInfo {
  Row<DRWeapon> weapn{};
  int32_t Starlevel = 0;
};

struct UICheckWeaponInfo {
  std::vector<Row<DRWeapon>> weaponlist;
};

}  // namespace Utils::UIParameter
