#pragma once
// The leaderboard of a draw activity: who has drawn most during its run.
#include "data/core/held.h"

namespace proto::activity {
class ActivityGachaRankInfo;
}

class GachaRanking : public Feature {
 public:
  Held<proto::activity::ActivityGachaRankInfo> GachaRankInfo;  // of the activity that was asked for last

  Task<bool> ReqGachaRankInfo(int32_t activityId);  // drops the record of another activity at once

 private:
  PerLogin<int32_t> activity_;
};
