#pragma once
// Prices are maps of item id → count, as in the tables; gold and diamonds are items too.
//
//   if (!RequirePrice(row->Cost)) co_return;   // the player now sees what is missing and where to get it
#include <source_location>

#include "framework/action.h"

using Price = IntMap;

bool CanPay(const Price& price);  // only looks

// Returns false when something is short, and says so in a toast, for which the log names the caller.
bool CanPayOrToast(const Price& price, const char* key = "Tips_ItemCountNotEnough",
                   std::source_location by = std::source_location::current());

// Returns false when something is short. For the first such item it opens the pop-up with the ways to get
// more, or, when the item has none, a toast that says how much is missing. `onLeave` runs when the player
// follows a way: close your screen there.
bool RequirePrice(const Price& price, Action<> onLeave = {});
