#pragma once
// Turns the ended battle into the record that the server settles.

namespace proto::user {
class ArgLevelSettle;
}

proto::user::ArgLevelSettle GetLevelSettle(bool pass);  // without the seed, which the sender adds
