#include "data/activities/cards_and_votes.h"

#include "activity.pb.h"
#include "data/core/ask.h"
#include "data/player/analytics_events.h"

Task<bool> CardsAndVotes::ReqVoteActivity(proto::activity::ActivityVoteReq request) {
  const auto answer = co_await Ask<proto::activity::ActivityVoteRes>({"rpc_activity_vote", request, true});
  if (!answer) co_return false;
  ActivityVoteInfo.Store(*answer);
  MDEvent_ActivityVote_start({request.id(), request.target_id(), request.num()});
  co_return true;
}
