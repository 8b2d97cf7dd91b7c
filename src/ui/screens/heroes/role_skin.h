#pragma once
// The screen on which the player chooses between a hero's own look and his skins.
#include "framework/action.h"
#include "util/table.h"

struct DRRole;

namespace Utils::UIParameter {

struct UIRoleSkin {
  Row<DRRole> table{};    // an owned hero
  Action<> UpdatePage{};  // he wears another look
};

}  // namespace Utils::UIParameter
