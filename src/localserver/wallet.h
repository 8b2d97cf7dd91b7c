#pragma once
// What a player has by the number, and the two ways in which handlers move it. Both tell the player.
#include "localserver/call_context.h"

namespace localserver {

struct Wallet {
  engine::OrderedMap<std::string, int64_t> amounts;  // "level" and item ids
  bool Valid() const;
  DESCRIBE(amounts)
};

// Takes all or refuses: GoldNotEnough, GemNotEnough, else CostNotEnough. `reason` is what analytics calls it.
void Spend(CallContext& call, const IntMap& costs, const std::string& reason);
// Credits the energy that has grown up to now. With full energy the time does not run.
void RefillEnergy(CallContext& call);
// Files everything where its id belongs: items, equipment, heroes.
void Grant(CallContext& call, const IntMap& items, const std::string& reason);
// The same with the notice that opens the award pop-up; only for screens that do not show the award
// themselves.
void GrantAward(CallContext& call, const IntMap& items, const std::string& reason);

}  // namespace localserver
