#pragma once
// The red-dot conditions of draw activities that their pages also ask directly.
#include "data/activities/activities.h"

struct DRGachaSchedule;

// The open activities that belong to a draw pool; null when it has none.
Row<DRActivityList> CultivationOf(const DRGachaSchedule& pool, const OpenActivities& open);
Row<DRActivityList> TimesRewardOf(const DRGachaSchedule& pool, const OpenActivities& open);

namespace MainRedDotFunction {

bool GachaTimesAward(Row<DRGachaSchedule> pool);      // a reward for a number of draws can be claimed
bool GachaCultivateAward(Row<DRGachaSchedule> pool);  // a reward for a level of its hero can be claimed

}  // namespace MainRedDotFunction
