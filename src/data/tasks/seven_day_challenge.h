#pragma once
// The tasks of a new player's first seven days.
#include "data/core/held.h"

namespace proto::activity {
class SevenDays;
}  // namespace proto::activity

class SevenDayChallenge : public Feature {
 public:
  Held<proto::activity::SevenDays> SevenDaysInfo;
};
