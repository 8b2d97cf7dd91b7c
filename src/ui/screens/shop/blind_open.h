#pragma once
// The pop-up that advertises a running draw with its hero.
#include "util/table.h"

struct DRActivityList;
struct DRGachaSchedule;
struct OpenActivity;

OpenActivity HeroDrawActivity();  // the first that is running; without a row when there is none

namespace Utils::UIParameter {

// One of the two rows is set.
struct UIBlindOpen {
  Row<DRGachaSchedule> table{};
  Row<DRActivityList> activityTable{};
};

}  // namespace Utils::UIParameter
