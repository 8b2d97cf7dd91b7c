#include "data/idle/placement_rules.h"

#include "tables/hero_tables.h"
#include "tables/idle_reward_tables.h"

Row<DRIdleAward> PlacementAward(const DRIdlePlacement& post, int32_t heroLevel) {
  return Utils::Table::FindItem<DRIdleAward>([&](const DRIdleAward& row) {
    return row.Group == post.AwardId && row.RoleLevel.size() >= 2 && row.RoleLevel[0] <= heroLevel &&
           heroLevel <= row.RoleLevel[1];
  });
}

HourlyIncome PlacementIncome(const DRIdlePlacement& post, const DRRole& hero, int32_t heroLevel) {
  constexpr IntMap DRIdleAward::* kByRank[] = {&DRIdleAward::Display1, &DRIdleAward::Display2,
                                               &DRIdleAward::Display3};
  HourlyIncome income;
  const auto award = PlacementAward(post, heroLevel);
  if (!award) return income;
  const int32_t rank = std::clamp(hero.Rank, 1, int32_t(std::size(kByRank)));
  for (const auto& [item, amount] : (*award).*kByRank[rank - 1]) income = {item, post.Rate * float(amount)};
  return income;
}

IntList ProficiencyThresholds(const DRRole& hero) {
  IntList thresholds;
  for (const auto& [points, reward] : hero.Proficiency) thresholds.push_back(points);
  return thresholds;
}

int32_t ProficiencyLevel(const DRRole& hero, int32_t points) {
  return int32_t(std::ranges::count_if(hero.Proficiency, [&](auto& step) { return step.first <= points; }));
}
