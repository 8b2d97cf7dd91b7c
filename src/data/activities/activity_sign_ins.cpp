/*
 * Works out the state of each sign-in day and keeps the player's sign-in records current.
 * RepActivitySignInData asks for the records, the lookups find one by activity id, and a claim
 * puts the answered record back into ActivitySignInData before refreshing the red dot.
 */
#include "data/activities/activity_sign_ins.h"

#include "activity.pb.h"
#include "data/activities/activities.h"
#include "data/core/ask_into.h"
#include "tables/activity_tables.h"

using namespace proto::activity;
using Const::TableDefine::ActivityType;
using Const::TableDefine::FestivalActivityType;

ClaimState StateOfDay(const DRActivitySignIn& day, const SignData* data) {
  // Claimed is tested first because a claimed day also passes the test below. With days() at 3 and
  // day 2 claimed, day 2 is Claimed, day 3 Claimable and day 4 Open.
  if (data && data->rewards().contains(day.Day)) return ClaimState::Claimed;
  return data && data->days() >= day.Day ? ClaimState::Claimable : ClaimState::Open;
}

ActivitySignRecord ActivitySignIns::RecordOf(int32_t activity) const {
  return {activity, ActivitySignInData.Part(Find(ActivitySignInData->data(), activity))};
}

ActivitySignRecord ActivitySignIns::GetActivitySignInData(std::optional<ActivityType> host) const {
  for (const OpenActivity& activity : Global<Activities>().Running()) {
    if (FestivalActivityType(activity.row->Type) != FestivalActivityType::SignIn) continue;
    if (host && ActivityType(activity.row->ActivityType) != *host) continue;
    // A running sign-in without a record is passed over, so that a later one can still match.
    if (auto record = RecordOf(activity.id); record.data) return record;
  }
  return {};
}

Task<bool> ActivitySignIns::RepActivitySignInData() {
  return AskInto({"rpc_activity_signin_info", "", true}, ActivitySignInData);
}

Task<SignDataPtr> ActivitySignIns::RepReceiveActivitySignIn(int32_t actId, int32_t id) {
  ActivitySignInRewardReq request;
  request.set_act_id(actId);
  request.set_id(id);
  const auto answer = co_await Ask<ActivitySignInRewardRes>({"rpc_activity_signin_reward", request, true});
  if (!answer || !StoreEntry(ActivitySignInData, *answer)) co_return nullptr;
  // An activity that is not in the table only misses its red dot; the claim still counts.
  if (const auto activity = Utils::Table::Load<DRActivityList>(answer->act_id()))
    UpdateActivityRedDot(activity->ActivityType);
  co_return RecordOf(answer->act_id()).data;
}
