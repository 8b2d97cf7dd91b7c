#pragma once
// How other handlers bring limited gifts on offer.
#include "localserver/call_context.h"

namespace localserver {

// A main level has been settled: pushes the gifts that its result has made due.
void OfferGiftsAfterLevel(CallContext& call, bool victory);

// A hero has come: a gift that is sold for his sake ends.
void WithdrawGiftsOfOwnedHeroes(CallContext& call);

}  // namespace localserver
