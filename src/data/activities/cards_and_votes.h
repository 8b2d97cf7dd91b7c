#pragma once
// Card-flipping activities.
#include "data/core/held.h"

namespace proto::activity {
class ActivityCardDatas;
class ActivityVoteReq;
class ActivityVoteRes;
}  // namespace proto::activity

class CardsAndVotes : public Feature {
 public:
  Held<proto::activity::ActivityCardDatas> ActivityCardInfo;
  Held<proto::activity::ActivityVoteRes> ActivityVoteInfo;

  Task<bool> ReqVoteActivity(proto::activity::ActivityVoteReq request);
};
