/*
 * Builds the reward ladder for a pool's draws from its schedule's reward group.
 */
#include "data/activities/gacha_times.h"

#include "shop.pb.h"
#include "tables/draw_tables.h"
#include "util/contains.h"
#include "util/table.h"

std::vector<Milestone> GachaTimesLadder(const proto::shop::GachaUnit& pool) {
  std::vector<Milestone> ladder;
  const auto schedule = Utils::Table::Load<DRGachaSchedule>(pool.id());
  // No schedule, or a group id below 1, means no ladder.
  if (!schedule || schedule->TimesRewardID < 1) return ladder;
  for (const auto* row : Utils::Table::Group(&DRGachaTimesReward::Group, schedule->TimesRewardID)) {
    const bool claimed = Contains(pool.times_reward_ids(), row->Id);
    // Each step carries the same running total: at 30 draws, a step of 10 is reached and one of 50
    // is not.
    ladder.push_back({row->Id, float(row->Times), float(pool.total_count()), claimed, row->Reward});
  }
  return ladder;
}
