#pragma once
// The pop-up that advertises a running draw, for a hero whom the player does not have yet.
#include "util/table.h"

struct DRActivityList;
struct DRGachaSchedule;
struct OpenActivity;

bool DrawsForNewHero(const DRGachaSchedule& schedule);
OpenActivity ActivityForNewHero();  // the first that is running; without a row when there is none

namespace Utils::UIParameter {

// One of the two rows is set.
struct UIBlindOpen {
  Row<DRGachaSchedule> table{};
  Row<DRActivityList> activityTable{};
};

}  // namespace Utils::UIParameter
