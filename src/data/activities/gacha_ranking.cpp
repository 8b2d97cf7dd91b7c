#include "data/activities/gacha_ranking.h"

#include "activity.pb.h"
#include "data/core/ask_into.h"
#include "data/core/loads.h"

Task<bool> GachaRanking::ReqGachaRankInfo(int32_t activityId) {
  proto::activity::ActivityGachaRankReq request;
  request.set_act_id(activityId);
  return LoadInto({"rpc_activity_gacha_rankings", request, false}, GachaRankInfo);
}
