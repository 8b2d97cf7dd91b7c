#pragma once
// The parameter of the tip that explains an enemy beside the widget that was pressed.
#include "framework/base.h"
#include "util/table.h"

struct DREnemy;

namespace Utils::UIParameter {

struct UICommonInfo {
  Row<DREnemy> enemy{};
  Ref<Object> item{};  // the tip opens beside it
};

}  // namespace Utils::UIParameter
