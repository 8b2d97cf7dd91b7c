#pragma once
// The server's draw pools: which of them run, and drawing from one. Regular and discount draws share this.
#include "localserver/call_context.h"

namespace proto::shop {
class RspGacha;
}

namespace localserver {

// Brings the pools in the player's ShopInfo up to now: opens and closes them by the table GachaSchedule, and
// starts the counts of a new day.
void UpdatePools(CallContext& call);

// Draws from a running pool that has been paid for, and grants the results. Keeps the guarantees, raises the
// box level and counts for tasks; the daily limit is the caller's.
proto::shop::RspGacha Draw(CallContext& call, const DRShop& row, int32_t count);

}  // namespace localserver
