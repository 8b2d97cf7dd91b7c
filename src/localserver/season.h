#pragma once
// The season pass climbs with the experience that claimed tasks give.
#include "localserver/call_context.h"

namespace localserver {

void GrantSeasonExp(CallContext& call, int32_t exp);  // tells the player; does nothing between two seasons

}  // namespace localserver
