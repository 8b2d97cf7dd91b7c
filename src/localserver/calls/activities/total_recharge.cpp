// Activities that reward the dollars paid while they run: the recharge pages of the hosts and the cumulative
// recharge. Every purchase counts for all of them.
#include "activity.pb.h"
#include "data/activities/activity_claims.h"
#include "localserver/calls/activities/run_records.h"
#include "localserver/claims.h"
#include "localserver/records.h"
#include "localserver/schedule.h"
#include "localserver/store.h"
#include "tables/activity_tables.h"
#include "util/contains.h"

namespace localserver {
namespace {

using namespace proto::activity;
using Kind = Const::TableDefine::FestivalActivityType;

constexpr Kind kKinds[] = {Kind::CumulativeRecharge, Kind::NewCumulativeRecharge};

void NewDay(CallContext& call) {
  for (const Kind kind : kKinds)
    for (const ActivityRun& run : NewRuns(call, kind))
      EntryOfRun<ActivityTotalRechargeDatas>(call, run).Clear();
}

std::string Claim(CallContext& call) {
  const auto request = call.Read<ActivityTotalRechargeRewardReq>();
  const Kind kind = Kind(RowOf<DRActivityList>(request.act_id()).Type);
  Require(Contains(kKinds, kind));
  const ActivityRun run = RequireActivity(call, request.act_id(), kind);
  auto& total = EntryOfRun<ActivityTotalRechargeDatas>(call, run);
  PayMilestone(call, RechargeLadderOf(*run.row, &total), request.id(), "ActivityRecharge");
  (*total.mutable_rewards())[request.id()] = Received;
  return AnswerOfRun<ActivityTotalRechargeRewardRes>(run, total);
}

void MailSteps(CallContext& call, const ActivityRun& run) {
  IntList steps;
  for (const Milestone& step : RechargeLadderOf(*run.row, nullptr)) steps.push_back(step.id);
  MailInstead(call, run.end, {{Claim, steps, "id", ActivityMember(run)}});
}

void Ends(CallContext& call) {
  for (const Kind kind : kKinds)
    for (const ActivityRun& run : EndedRuns(call, kind)) MailSteps(call, run);
}

// What was ordered in time counts, even when it is delivered after the end.
void Paid(CallContext& call, float dollars) {
  for (const Kind kind : kKinds)
    for (const ActivityRun& run : RunsAt(kind, OrderTime(call))) {
      auto& total = EntryOfRun<ActivityTotalRechargeDatas>(call, run);
      total.set_recharge_amount(AddDollars(total.recharge_amount(), dollars));
      MailSteps(call, run);  // once the run has ended
    }
}

constexpr CallRow kCalls[] = {
    {"rpc_activity_totalrecharge_info", Record<ActivityTotalRechargeDatas>},
    {"rpc_activity_totalrecharge_reward", Claim},
};
constexpr CallRow kAfterPurchase[] = {{"ActivityRechargeInfo", Record<ActivityTotalRechargeDatas>}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .ends = Ends, .new_day = NewDay, .paid = Paid,
             .after_purchase = kAfterPurchase);

}  // namespace localserver
