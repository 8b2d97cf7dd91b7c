#include "localserver/calls/guild/neighbours.h"

#include "engine/core/text.h"
#include "util/time_help.h"

namespace localserver {

using Utils::TimeHelp::day;

Row<DRNeighbour> FindNeighbour(const std::string& userId) {
  const auto row = Utils::Table::Load<DRNeighbour>(engine::ParseOr0(userId));
  return row && UserIdOf(*row) == userId ? row : Row<DRNeighbour>();
}

engine::Random DailyRandom(Topic topic, int32_t id, int64_t stamp) {
  engine::Random mixer{uint64_t(stamp / day) << 40 | uint64_t(topic) << 32 | uint32_t(id)};
  return {mixer.Next()};
}

std::optional<int64_t> VisitTime(const DRMadeUpPlayer& player, int64_t stamp) {
  engine::Random random = DailyRandom(Topic::Visit, player.Id, stamp);
  if (!random.Chance(player.Diligence)) return std::nullopt;
  // The earlier of two draws, so that the guild is lively for most of the day.
  const int32_t first = random.Below(int32_t(day));
  return stamp / day * day + std::min(first, random.Below(int32_t(day)));
}

}  // namespace localserver
