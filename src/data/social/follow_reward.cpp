#include "data/social/follow_reward.h"

#include "activity.pb.h"
#include "data/offers/ad_totals.h"
#include "data/player/server_storage.h"
#include "platform/sdk_receive.h"

// The client's own count misses a claim whose answer never arrived.
bool IsFollowRewardDue() {
  return Global<ServerStorage>().StorageData->FollowUsAwardTimes < 1 &&
         Global<AdTotals>().AdTotalInfo->follow_reward_times() < 1;
}

bool IsFriendsGiftDue() {
  return App::State<SDKConst>().recommendReward && !Global<ServerStorage>().StorageData->friendsGiftTaken;
}
