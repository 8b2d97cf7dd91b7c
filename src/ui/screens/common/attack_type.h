#pragma once
// The tip that says what a weapon can hit and whom it aims at.
#include "util/table.h"

struct DRWeapon;

namespace Utils::UIParameter {
struct UIAttackType {
  Row<DRWeapon> weapon{};
};
}  // namespace Utils::UIParameter
