#pragma once
// Claims on reward ladders. A feature builds its ladder with one function for the client and the server:
//
//   PayMilestone(call, CardLadder(draw, &board), request.id(), "LuckyCardTimes");
//   (*board.mutable_times_rewards())[request.id()] = Received;
#include "data/player/milestone.h"
#include "localserver/checks.h"
#include "localserver/mail.h"
#include "localserver/wallet.h"

namespace localserver {

// Refuses a reward that has been claimed already or is not reached yet.
inline void RequireClaimable(bool reached, bool claimed) {
  Require(!claimed, errors::AlreadyRecieved);
  Require(reached, errors::PreNotFinish);
}
inline void RequireClaimable(ClaimState state) {
  RequireClaimable(state == ClaimState::Claimable, state == ClaimState::Claimed);
}

// Grants a step with the award pop-up; the caller then marks it as claimed. Refuses a step that is not on the
// ladder, not reached or already claimed.
inline void PayMilestone(CallContext& call, const std::vector<Milestone>& ladder, int32_t id,
                         const std::string& reason) {
  const auto step = std::ranges::find(ladder, id, &Milestone::id);
  Require(step != ladder.end());
  RequireClaimable(step->State());
  GrantAward(call, step->rewards, reason);
}

// Adds to `left` what was reached on a ladder and never claimed.
inline void AddUnclaimed(IntMap& left, const std::vector<Milestone>& ladder) {
  for (const Milestone& step : ladder)
    if (step.State() == ClaimState::Claimable) AddGoods(left, step.rewards);
}

inline void MailUnclaimed(CallContext& call, const std::vector<Milestone>& ladder) {
  IntMap left;
  AddUnclaimed(left, ladder);
  MailUnclaimed(call, left);
}

}  // namespace localserver
