#pragma once
// The pop-up that advertises a running draw.
#include "util/table.h"

struct DRActivityList;
struct DRGachaSchedule;

namespace Utils::UIParameter {

// One of the two rows is set.
struct UIBlindOpen {
  Row<DRGachaSchedule> table{};
  Row<DRActivityList> activityTable{};
};

}  // namespace Utils::UIParameter
