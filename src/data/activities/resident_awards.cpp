/*
 * Brings the four differently shaped records of the resident activity into one form and asks the
 * server to reload them or claim a step. Each LadderOf joins the table rows of its track with the
 * progress and claims in the record, and TrackOf adds the open flag and the end. The calls write
 * their answers into the same records, and ladders are built anew each time, so the next TrackOf
 * shows what a claim changed.
 */
#include "data/activities/resident_awards.h"

#include "data/core/ask_into.h"
#include "tables/activity_tables.h"
#include "tables/task_tables.h"
#include "user.pb.h"
#include "util/table.h"
#include "util/time_help.h"

using Utils::Table::Group;
namespace user = proto::user;

namespace {

// Payments and spending share one table and differ by its Type column. Each step carries the same
// total: with 30 paid, the steps for 10 and for 50 both show 30 as their progress.
template <class Record>
std::vector<Milestone> AmountLadder(const Record& record, ActivityAcumuType type, float amount) {
  std::vector<Milestone> ladder;
  for (const auto* row : Group(&DRActivityRecharge::Type, int32_t(type)))
    ladder.push_back({row->Id, row->Recharge, amount, Gained(record, row->Id), row->Award});
  return ladder;
}

// The record's type picks the LadderOf overload, so a new kind of record needs its own overload
// and a time() with is_open and end_time.
template <class Record>
ResidentAwards::Track TrackFrom(const Held<Record>& record) {
  return {record->time().is_open(), record->time().end_time(), LadderOf(*record)};
}

template <class Record>
Task<bool> AskTrack(const char* call, bool onlyGet, int32_t awardId, Held<Record>& record) {
  user::ActivityArgs request;
  request.set_only_get(onlyGet);
  request.set_award_id(awardId);
  // A claim sets the last field of the call and a plain reload leaves it off. Both put the answer
  // into the same record.
  return AskInto({call, request, !onlyGet}, record);
}

}  // namespace

std::vector<Milestone> LadderOf(const user::ActivitySingInAward& record) {
  std::vector<Milestone> ladder;
  for (const auto* row : Group(&DRActivitySignIn::Group, kResidentSignInGroup))
    ladder.push_back({row->Id, float(row->Day), float(record.count_days()), record.gained().contains(row->Id),
                      row->Award});
  return ladder;
}

std::vector<Milestone> LadderOf(const user::ActivityTaskAward& record) {
  std::vector<Milestone> ladder;
  for (const auto* row : Group(&DRTask::Type, kResidentTaskType)) {
    // Progress is counted by MainType, not by row: tasks that share a MainType read the same
    // amount and differ in Require. A MainType without an entry has progress 0.
    const int64_t* amount = Find(record.amount(), row->MainType);
    ladder.push_back(
        {row->Id, float(row->Require), amount ? float(*amount) : 0, Gained(record, row->Id), row->Award});
  }
  return ladder;
}

std::vector<Milestone> LadderOf(const user::ActivityRechargeAward& record) {
  return AmountLadder(record, ActivityAcumuType::Recharge, float(record.recharge()));
}

std::vector<Milestone> LadderOf(const user::ActivityDiamondCostAward& record) {
  return AmountLadder(record, ActivityAcumuType::Consume, float(record.cost()));
}

// The flag comes from the last record received and may be older than the end of the round, so the
// clock is checked too.
bool ResidentAwards::Track::Running() const { return open && Utils::TimeHelp::CurTime() < end; }

ResidentAwards::Track ResidentAwards::TrackOf(ResidentActivityType type) const {
  switch (type) {
    case ResidentActivityType::SignIn:
      return TrackFrom(ActivitySignInAward);
    case ResidentActivityType::Task:
      return TrackFrom(ActivityTaskAward);
    case ResidentActivityType::AcmuRecharge:
      return TrackFrom(ActivityRechargeAward);
    case ResidentActivityType::AcumuConsume:
      return TrackFrom(ActivityDiamondCostAward);
  }
  // A value outside the enum gets an empty track, which is closed and so never running.
  return {};
}

Task<bool> ResidentAwards::RpcActivitySignIn(bool onlyGet, int32_t awardId) {
  return AskTrack("rpc_activity_sign_in", onlyGet, awardId, ActivitySignInAward);
}

Task<bool> ResidentAwards::RpcActivityTask(bool onlyGet, int32_t awardId) {
  return AskTrack("rpc_activity_task", onlyGet, awardId, ActivityTaskAward);
}

Task<bool> ResidentAwards::RpcActivityRecharge(bool onlyGet, int32_t awardId) {
  return AskTrack("rpc_activity_recharge", onlyGet, awardId, ActivityRechargeAward);
}

Task<bool> ResidentAwards::RpcActivityDiamondCost(bool onlyGet, int32_t awardId) {
  return AskTrack("rpc_activity_diamond_cost", onlyGet, awardId, ActivityDiamondCostAward);
}
