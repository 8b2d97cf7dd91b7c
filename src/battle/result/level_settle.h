#pragma once
// Turns the battle into the record that the server settles.
#include "framework/base.h"

namespace proto::user {
class ArgLevelSettle;
}

proto::user::ArgLevelSettle GetLevelSettle(bool pass);  // without the seed, which the sender adds
proto::user::ArgLevelSettle GetLeavingSettle();         // as if the player left now
// The gold mine cannot be lost: leaving it counts as a win with so many stars.
inline constexpr int32_t kStarsOfALeftMine = 1;

// Nobody goes on with the fight in the local save: the player gets what leaving it would have brought. What
// was paid without his hearing of it is only shown. Returns when he has seen it.
Task<> SettleSavedFight();
