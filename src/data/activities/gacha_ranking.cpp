/*
 * Loads the draw leaderboard of one activity at a time and keeps the last one asked for.
 */
#include "data/activities/gacha_ranking.h"

#include "activity.pb.h"
#include "data/core/ask_into.h"
#include "data/core/loads.h"

Task<bool> GachaRanking::ReqGachaRankInfo(int32_t activityId) {
  using proto::activity::ActivityGachaRankInfo;
  // Clears the old list before the request goes out, so another activity's ranking is not shown
  // meanwhile.
  if (std::exchange(*activity_, activityId) != activityId) GachaRankInfo.Store(ActivityGachaRankInfo());
  proto::activity::ActivityGachaRankReq request;
  request.set_act_id(activityId);
  return Load({"rpc_activity_gacha_rankings", request, false}, [this, activityId](const std::string& json) {
    // If activity 2 is asked for while the answer for 1 is under way, the late answer is dropped.
    if (*activity_ == activityId) GachaRankInfo.Store(FromJson<ActivityGachaRankInfo>(json));
  });
}
