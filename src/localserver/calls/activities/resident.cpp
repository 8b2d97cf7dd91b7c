// The resident activity. A round begins on the player's first day after the last one has ended, and its four
// tracks start from nothing.
#include "consts.pb.h"
#include "data/activities/resident_awards.h"
#include "framework/constants.h"
#include "localserver/claims.h"
#include "localserver/functions.h"
#include "localserver/store.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "user.pb.h"
#include "util/time_help.h"

namespace localserver {
namespace {

namespace consts = proto::consts;
using Utils::TimeHelp::day;
using SignIns = proto::user::ActivitySingInAward;
using Tasks = proto::user::ActivityTaskAward;
using Payments = proto::user::ActivityRechargeAward;
using Spending = proto::user::ActivityDiamondCostAward;

// Runs four reward ladders side by side over the same 28 days: visits, tasks, money paid and
// diamonds spent. CountVisit starts a round when the last has run out and then counts the day,
// while Count, Spent and Paid raise the other three amounts and push the changed record.
// ReadOrClaim serves all four calls. What was earned but not claimed is mailed before StartRound
// clears the tracks.
constexpr int64_t kRoundLength = 28 * day;

template <class Track>
const Track& Restart(CallContext& call) {
  auto& track = call.player.Change<Track>();
  track.Clear();
  track.mutable_time()->set_is_open(true);
  // Rounded down to the start of the day, so a round covers whole days: one begun at any hour of
  // day 100 ends at the start of day 128.
  track.mutable_time()->set_bgn_time(call.now / day * day);
  track.mutable_time()->set_end_time(track.time().bgn_time() + kRoundLength);
  return track;
}

void StartRound(CallContext& call) {
  // Has to be asked before Restart, which creates the record.
  const bool first = !call.player.Has<SignIns>();
  if (!first) {
    // The ladders must be read and mailed before the tracks are cleared below, or the unclaimed
    // rewards would be lost.
    IntMap left;
    AddUnclaimed(left, LadderOf(call.player.Get<Payments>()));
    // Before he knows the activity, only money counts.
    if (HasOpened(call, Const::TableDefine::Function::ActivitySignIn)) {
      AddUnclaimed(left, LadderOf(call.player.Get<SignIns>()));
      AddUnclaimed(left, LadderOf(call.player.Get<Tasks>()));
      AddUnclaimed(left, LadderOf(call.player.Get<Spending>()));
    }
    MailUnclaimed(call, left);
  }
  Restart<SignIns>(call);
  const auto& tasks = Restart<Tasks>(call);
  const auto& payments = Restart<Payments>(call);
  const auto& spending = Restart<Spending>(call);
  if (first) return;  // the login reads them
  PushRecord(call, consts::ActivityTask, tasks);
  PushRecord(call, consts::ActivityRecharge, payments);
  PushRecord(call, consts::ActivityDiamondCost, spending);
}

void CountVisit(CallContext& call) {
  // A new round also clears sign_time, so the check below lets today count as its first day.
  if (call.now >= call.player.Get<SignIns>().time().end_time()) StartRound(call);
  // Compares day numbers, not hours: a visit late on day 100 and one early on day 101 are two
  // days. A second call on the same day changes nothing.
  if (call.player.Get<SignIns>().sign_time() / day >= call.now / day) return;
  auto& signIns = call.player.Change<SignIns>();
  signIns.set_count_days(signIns.count_days() + 1);
  signIns.set_sign_time(call.now);
}

// Counting stops at the last task's goal, which spares the pushes.
void Count(CallContext& call, TaskProgressStep step) {
  // Stays 0 when no resident task counts this kind of step, and then the step is ignored below.
  int64_t goal = 0;
  for (const DRTask* task : Utils::Table::Group(&DRTask::Type, kResidentTaskType))
    if (task->MainType == step.what) goal = std::max<int64_t>(goal, task->Require);
  const int64_t* counted = Find(call.player.Get<Tasks>().amount(), int32_t(step.what));
  // The new amount is capped: with a goal of 50, a step from 48 to 53 stores 50. Later steps no
  // longer raise it, so nothing is stored or pushed.
  const int64_t before = counted ? *counted : 0, after = std::min(goal, step.After(before));
  if (after <= before) return;
  auto& tasks = call.player.Change<Tasks>();
  (*tasks.mutable_amount())[step.what] = after;
  PushRecord(call, consts::ActivityTask, tasks);
}

void Spent(CallContext& call, const IntMap& costs) {
  const int32_t diamonds = costs.Get(Const::DiamondID);
  // Costs without diamonds leave the track alone.
  if (diamonds < 1) return;
  auto& spending = call.player.Change<Spending>();
  spending.set_cost(spending.cost() + diamonds);
  PushRecord(call, consts::ActivityDiamondCost, spending);
}

void Paid(CallContext& call, float dollars) {
  auto& payments = call.player.Change<Payments>();
  payments.set_recharge(AddDollars(payments.recharge(), dollars));
  PushRecord(call, consts::ActivityRecharge, payments);
}

// With only_get the record is just returned. Otherwise the step is paid first and then marked as
// gained, so the ladder is still read in its unclaimed state and the answer shows the new mark.
template <class Track>
std::string ReadOrClaim(CallContext& call, const std::string& reason) {
  const auto request = call.Read<proto::user::ActivityArgs>();
  if (!request.only_get()) {
    PayMilestone(call, LadderOf(call.player.Get<Track>()), request.award_id(), reason);
    (*call.player.Change<Track>().mutable_gained())[request.award_id()] = true;
  }
  return ToJson(call.player.Get<Track>());
}

constexpr CallRow kCalls[] = {
    {"rpc_activity_sign_in", [](CallContext& call) { return ReadOrClaim<SignIns>(call, "LimitSign"); }},
    {"rpc_activity_task", [](CallContext& call) { return ReadOrClaim<Tasks>(call, "LimitTask"); }},
    {"rpc_activity_recharge", [](CallContext& call) { return ReadOrClaim<Payments>(call, "LimitRecharge"); }},
    {"rpc_activity_diamond_cost",
     [](CallContext& call) { return ReadOrClaim<Spending>(call, "LimitDiamondCost"); }},
};

}  // namespace

// CountVisit serves both events, which is harmless because it counts a day once. The early flag
// places this group ahead of those without it in Groups().
SERVER_GROUP(.calls = kCalls, .begin = CountVisit, .new_day = CountVisit, .early = true, .count = Count,
             .spent = Spent, .paid = Paid);

}  // namespace localserver
