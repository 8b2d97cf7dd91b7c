// The ladder of watched videos, and rewards for what only the client can see, such as following the game.
#include "activity.pb.h"
#include "consts.pb.h"
#include "data/offers/ad_totals.h"
#include "data/social/follow_reward.h"
#include "framework/constants.h"
#include "localserver/checks.h"
#include "localserver/claims.h"
#include "localserver/limits.h"
#include "localserver/records.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/activity_tables.h"
#include "tables/rewarded_ad_tables.h"
#include "task.pb.h"

namespace localserver {
namespace {

using namespace proto::activity;

// Counts watched videos in one AdvertisementTotal record and pays out what that count has earned.
// The advertisement call runs one action on the record, such as counting a video or claiming a
// step, and answers with the record as it stands afterwards. Each claim tests the record first,
// then marks or clears its entry there, and grants last. Client rewards come by a second call, in
// which a reason text picks the gift.
void CountVideo(CallContext& call) {
  auto& total = call.player.Change<AdvertisementTotal>();
  total.set_times(total.times() + 1);
  // Counts only beyond the ladder: if LastAdStep() gives 50, the 50th video leaves vad_times alone
  // and the 51st raises it by one.
  if (total.times() > LastAdStep()) total.set_vad_times(total.vad_times() + 1);
  if (total.vad_times() >= Const::GetTableConst(proto::consts::AdTimesGetVacuityChip)) {
    total.clear_vad_times();
    total.set_vacuity(total.vacuity() + 1);
  }
  CountTasks(call, proto::task::AdViews, 1);
}

void ClaimStep(CallContext& call, const DRAdCumulative& step) {
  auto& total = call.player.Change<AdvertisementTotal>();
  RequireClaimable(AdRewardState(total, step));
  (*total.mutable_reward())[step.Id] = Received;
  GrantAward(call, step.Reward, "AdCumulative");
}

// Grants no goods. The mark lies under step.Privilege, not step.Id, so steps that name the same
// privilege share one mark.
void ActivatePrivilege(CallContext& call, const DRAdCumulative& step) {
  auto& total = call.player.Change<AdvertisementTotal>();
  RequireClaimable(AdPrivilegeState(total, step));
  (*total.mutable_privilege())[step.Privilege] = Received;
}

void ClaimVoidPieces(CallContext& call) {
  auto& total = call.player.Change<AdvertisementTotal>();
  // Copied before clear_vacuity, or there would be no number left to grant.
  const int32_t pieces = total.vacuity();
  Require(pieces > 0, errors::NoRewardFind);
  total.clear_vacuity();
  GrantAward(call, {{Const::VoidDebrisID, pieces}}, "AdCumulative");
}

std::string AdvertisementTotalAction(CallContext& call) {
  const auto request = call.Read<ReqAdvertisementTotal>();
  switch (request.action()) {
    case GET:
      break;
    case REPORT:
      CountVideo(call);
      break;
    case REWARD:
      ClaimStep(call, RowOf<DRAdCumulative>(request.extra()));
      break;
    case ACTIVE:
      ActivatePrivilege(call, RowOf<DRAdCumulative>(request.extra()));
      break;
    case VACUITY:
      ClaimVoidPieces(call);
      break;
    default:
      throw Refusal(errors::NotOpen);
  }
  RspAdvertisementTotal answer;
  *answer.mutable_info() = call.player.Get<AdvertisementTotal>();
  return ToJson(answer);
}

// The request also names a reward. That is never read: anybody could name anything.
std::string ClientReward(CallContext& call) {
  const std::string reason = PayloadTexts(call).Get("reason");
  if (reason == kFriendsGiftReason) {  // who has not heard of it asks again
    const Counter claims{kFriendsGiftReason};
    const IntMap& gift = RowOf<DRActivityReward>(kFriendsGift, errors::ConfigError).Content;
    // Only the first request pays, but a repeat is counted too and gets the same "{}", so a client
    // that missed the answer does not see a refusal.
    if (TimesUsed(call, claims) == 0) GrantAward(call, gift, kFriendsGiftReason);
    CountUse(call, claims);
    return "{}";
  }
  Require(reason == "FollowUs:" + std::to_string(Const::DiamondID));
  ClaimOnce(call, {"FollowUs"});
  call.player.Change<AdvertisementTotal>().set_follow_reward_times(1);
  // Grant instead of GrantAward: the follow reward pushes no RewardNotice, unlike the friends'
  // gift.
  Grant(call, {{Const::DiamondID, Const::GetTableConst(proto::consts::DiamondFollow)}}, "FollowUs");
  return "{}";
}

constexpr CallRow kCalls[] = {
    {"rpc_advertisement_total", AdvertisementTotalAction},
    {"rpc_advertisement_client_reward", ClientReward},
};

}  // namespace

SERVER_GROUP(.calls = kCalls);

}  // namespace localserver
