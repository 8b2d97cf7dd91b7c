#pragma once
// The screen on which the player chooses what an optional box holds.
#include "util/table.h"

struct DRItem;

namespace Utils::UIParameter {

struct UIItemBoxOptional {
  Row<DRItem> table{};
};

}  // namespace Utils::UIParameter
