#pragma once
// Turns the battle into the record that the server settles.
#include "framework/base.h"

namespace proto::user {
class ArgLevelSettle;
}

proto::user::ArgLevelSettle GetLevelSettle(bool pass);  // without the seed, which the sender adds
proto::user::ArgLevelSettle GetLeavingSettle();         // as if the player left now

// Nobody goes on with the fight in the local save: the player gets what leaving it would have brought. What
// was paid without his hearing of it is only shown. Returns when he has seen it.
Task<> SettleSavedFight();
