#pragma once
// Friends invited, and the game centre's rewards.
#include "data/core/held.h"

namespace proto::sdk {
class Invite;
class RspCityRank;
class GameCircle;
}  // namespace proto::sdk

class Invitations : public Feature {
 public:
  Held<proto::sdk::Invite> Invite;
  Held<proto::sdk::GameCircle> GameClubdata;
  Held<proto::sdk::RspCityRank> provincesRank, cityRank;
};
