#pragma once
// Table look-ups for the posts at which heroes work. The embedded server uses them too.
#include "engine/core/ordered_map.h"
#include "util/table.h"

struct DRIdleAward;
struct DRIdlePlacement;
struct DRRole;

// What the post pays a hero of this level. Null when no row of its reward group fits.
Row<DRIdleAward> PlacementAward(const DRIdlePlacement& post, int32_t heroLevel);

struct HourlyIncome {
  int32_t item = 0;  // 0: none
  float amount = 0;
};
HourlyIncome PlacementIncome(const DRIdlePlacement& post, const DRRole& hero, int32_t heroLevel);

// The points at which a hero reaches each level of proficiency, rising.
IntList ProficiencyThresholds(const DRRole& hero);
int32_t ProficiencyLevel(const DRRole& hero, int32_t points);  // 0 to the number of thresholds
