#pragma once
// What a player has by the number, and the two ways in which handlers move it. Both tell the player.
#include "localserver/call_context.h"
#include "util/goods.h"

namespace localserver {

struct Wallet {
  engine::OrderedMap<std::string, int64_t> amounts;  // "level" and item ids
  bool Valid() const;
  DESCRIBE(amounts)
};

int64_t Owned(CallContext& call, int32_t item);  // currencies too
int32_t PlayerLevel(CallContext& call);

// Takes all or refuses: GoldNotEnough, GemNotEnough, else CostNotEnough. `reason` is what analytics calls it.
void Spend(CallContext& call, const IntMap& costs, const std::string& reason);
// Credits the energy that has grown up to now. With full energy the time does not run.
void RefillEnergy(CallContext& call);

// Gives any goods: each id goes to the group whose GrantRow covers it. Items that only stand for something
// else (surprise boxes, patrol gold) are unpacked first. Returns what the player really got.
IntMap Grant(CallContext& call, const IntMap& items, const std::string& reason);
// The same with the notice that opens the award pop-up; only for screens that do not show the award
// themselves.
IntMap GrantAward(CallContext& call, const IntMap& items, const std::string& reason);

// A price or reward for `count` pieces. Refuses a count below 1, and one so large that it overflows.
IntMap Times(const IntMap& each, int32_t count);
IntMap RollDrop(CallContext& call, int32_t drop, int32_t times = 1);  // a row of the table Drop
int32_t PatrolGold(CallContext& call, int32_t hours = 1);             // with the player's privilege

}  // namespace localserver
