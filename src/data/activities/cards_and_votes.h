#pragma once
// Card-flipping activities.
#include "data/core/held.h"

namespace proto::activity {
class ActivityCardDatas;
}  // namespace proto::activity

class CardsAndVotes : public Feature {
 public:
  Held<proto::activity::ActivityCardDatas> ActivityCardInfo;
};
