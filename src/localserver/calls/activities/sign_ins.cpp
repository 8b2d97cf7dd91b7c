// The sign-in of festivals and events. The first call of a day counts that day in every running sign-in.
#include "activity.pb.h"
#include "data/activities/activity_sign_ins.h"
#include "localserver/calls/activities/run_records.h"
#include "localserver/checks.h"
#include "localserver/claims.h"
#include "localserver/records.h"
#include "localserver/schedule.h"
#include "localserver/wallet.h"
#include "tables/activity_tables.h"

namespace localserver {
namespace {

using namespace proto::activity;

constexpr auto kKind = Const::TableDefine::FestivalActivityType::SignIn;
constexpr int32_t kClaimed = 1;

// New runs are cleared before the counting, so the first day of a run counts as 1. Days without a
// call are not made up for: visits on days 1, 2 and 5 give 3.
void NewDay(CallContext& call) {
  for (const ActivityRun& run : NewRuns(call, kKind)) EntryOfRun<ActivitySignData>(call, run).Clear();
  for (const ActivityRun& run : RunningActivities(call, kKind)) {
    SignData& record = EntryOfRun<ActivitySignData>(call, run);
    record.set_days(record.days() + 1);
    record.set_sign_time(call.now);
  }
}

std::string Claim(CallContext& call) {
  const auto request = call.Read<ActivitySignInRewardReq>();
  const ActivityRun run = RequireActivity(call, request.act_id(), kKind);
  const auto& day = RowOf<DRActivitySignIn>(request.id());
  // The id comes from the request and could name a day of another sign-in, whose award does not
  // belong to this run.
  Require(day.Group == run.row->RelatId);
  SignData& record = EntryOfRun<ActivitySignData>(call, run);
  // The state is judged before the mark is set. Marks are kept under the day's number, not under
  // the row's id that the request names.
  RequireClaimable(StateOfDay(day, &record));
  (*record.mutable_rewards())[day.Day] = kClaimed;
  GrantAward(call, day.Award, "ActivitySignIn");
  return AnswerOfRun<ActivitySignInRewardRes>(run, record);
}

void Ends(CallContext& call) {
  for (const ActivityRun& run : EndedRuns(call, kKind)) {
    if (!CanEnter(call, *run.row)) continue;  // he signed in without knowing
    const auto& days = Utils::Table::Group(&DRActivitySignIn::Group, run.row->RelatId);
    // Every day of the sign-in is listed here, reached or not. Claim holds the test of which ones
    // he has earned.
    MailInstead(call, run.end, {{Claim, IdsOf(days), "id", ActivityMember(run)}});
  }
}

constexpr CallRow kCalls[] = {
    {"rpc_activity_signin_info", Record<ActivitySignData>},
    {"rpc_activity_signin_reward", Claim},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .ends = Ends, .new_day = NewDay);

}  // namespace localserver
