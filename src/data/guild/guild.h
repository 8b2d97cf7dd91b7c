#pragma once
// The player's guild; without an id there is none.
#include <optional>

#include "data/core/held.h"
#include "util/table.h"

struct DRGuildBossData;
namespace proto::guild {
class GuildInfo;
}  // namespace proto::guild

class Guild : public Feature {
 public:
  Held<proto::guild::GuildInfo> GuildInfo;

  PerLogin<Row<DRGuildBossData>> CurEnterGuildLevel_new;  // the boss being fought
  Task<std::optional<int32_t>> RpcGuildBossStart();       // returns the id of its row
};
