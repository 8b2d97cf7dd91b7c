/*
 * Draws a chest from a milestone with its first reward as the face; a lucky draw row is turned
 * into a milestone first, so both uses take the same path.
 */
#include "ui/screens/guild/guild_task_hall_chest.h"

#include "tables/draw_tables.h"

REGISTER(GuildTaskHallChest);

void GuildTaskHallChest::RefreshData(const Milestone& milestone, Action<int32_t> claim) {
  Show(milestone, std::move(claim));
  // Without rewards the face keeps its former item.
  if (milestone.rewards.empty()) return;
  const auto [item, count] = *milestone.rewards.begin();
  Item->RefreshData(item, count);
}

void GuildTaskHallChest::RefreshData(const DRLuckyDrawReward& row, int32_t draws, bool received,
                                     Action<int32_t> claim) {
  RefreshData({row.Id, float(row.NumberofDraws), float(draws), received, row.Award}, std::move(claim));
}
