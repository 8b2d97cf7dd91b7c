#pragma once
// The player's guild; without an id there is none.
#include "data/core/held.h"

namespace proto::guild {
class GuildInfo;
}  // namespace proto::guild

class Guild : public Feature {
 public:
  Held<proto::guild::GuildInfo> GuildInfo;
};
