#pragma once
// The other players of the embedded server: rows of the table Neighbour. Nothing runs in the background; what
// one of them does on a day follows from his id and the date, so every call sees the same history.
#include <optional>

#include "localserver/call_context.h"
#include "tables/guild_tables.h"
#include "util/table.h"

namespace localserver {

Row<DRNeighbour> FindNeighbour(const std::string& userId);  // null for the player and for unknown ids
inline std::string UserIdOf(const DRNeighbour& neighbour) { return std::to_string(neighbour.Id); }

// Random numbers that are the same for one topic, row and day.
enum class Topic { Visit, Cut, Damage, Offer, Flowers, Lot, BossEffects, Draws };
engine::Random DailyRandom(Topic topic, int32_t id, int64_t stamp);

// When he plays on the day of `stamp`; nullopt if he skips that day.
std::optional<int64_t> VisitTime(const DRMadeUpPlayer& player, int64_t stamp);

}  // namespace localserver
