/*
 * Keeps the record of the challenge up to date and derives its deadlines and medal boxes from it.
 * CheckSevenDayChallengeData fetches a missing record, and pushed tasks wait for it before they
 * are merged. Each claim asks the server first and changes SevenDaysInfo only after an answer, so
 * a failure leaves the record as it was.
 */
#include "data/tasks/seven_day_challenge.h"

#include "activity.pb.h"
#include "consts.pb.h"
#include "data/core/ask_into.h"
#include "data/player/functions.h"
#include "data/player/red_dots.h"
#include "framework/constants.h"
#include "tables/seven_day_tables.h"
#include "task.pb.h"
#include "util/contains.h"
#include "util/event_days.h"

using Const::TableDefine::Function;
using proto::activity::SevenDays;

namespace {

// Counts attempts, failed ones included.
constexpr int32_t kMostFetches = 2;

}  // namespace

int64_t SevenDaysTaskEnd(int64_t begin) {
  return Utils::TimeHelp::EndOfDayNumber(begin, Const::GetTableConst(proto::consts::SevenDaysDurationTime));
}

int64_t SevenDaysRewardEnd(int64_t begin) {
  // The time for claiming is counted from the end of the tasks, not from the beginning, so it adds
  // to the first span.
  return Utils::TimeHelp::EndOfDayNumber(SevenDaysTaskEnd(begin),
                                         Const::GetTableConst(proto::consts::SevenDaysLiquidationTime));
}

std::vector<Milestone> SevenDayChallenge::MedalLadder() const {
  std::vector<Milestone> ladder;
  for (const DRSevenDaysReward& box : Utils::Table::LoadAll<DRSevenDaysReward>()) {
    const bool claimed = Contains(SevenDaysInfo->get_rewards(), box.Id);
    // The medal total is the same in each entry; only the box's own threshold differs.
    ladder.push_back({box.Id, float(box.Medals), float(SevenDaysInfo->medal_num()), claimed, box.Award});
  }
  return ladder;
}

bool SevenDayChallenge::CheckSevenDayIsOpen() const {
  return Global<Functions>().ConditionPass(Function::SevenDays);
}

Task<bool> SevenDayChallenge::CheckSevenDayChallengeData() {
  // A record that is there costs no attempt.
  if (SevenDaysInfo.Loaded()) co_return true;
  if (!CheckSevenDayIsOpen() || PrcSevenDayInfoTimes >= kMostFetches) co_return false;
  // Counted before the wait, so that a second call made meanwhile sees the attempt and cannot
  // exceed the limit.
  ++PrcSevenDayInfoTimes;
  const bool fetched = co_await PrcGetSevenDaysInfo();
  if (!fetched) co_return false;
  // Whether the challenge still runs depends on the begin time in the record, so listeners have to
  // look again now that it is here.
  Global<Functions>().RefreshFuncUnlock.Raise(Function::SevenDays, 0);
  UpdateRedHot(RedDotType::SevendaysChallenge);
  co_return SevenDaysInfo.Loaded();
}

Task<bool> SevenDayChallenge::PrcGetSevenDaysInfo() {
  return AskInto({"rpc_get_seven_day_info"}, SevenDaysInfo);
}

Task<bool> SevenDayChallenge::PrcReceiveSevenDays(int32_t cid) {
  const auto answer = co_await Ask<proto::task::RetGetTask>({"rpc_get_seven_day_award", cid, true});
  if (!answer) co_return false;
  SevenDaysInfo.Change([&](SevenDays& info) {
    // The answer carries the new total, so it is set and not added.
    info.set_medal_num(answer->medal_num());
    (*info.mutable_tasks())[answer->tasknode().id()] = answer->tasknode();
  });
  co_return true;
}

Task<bool> SevenDayChallenge::RpcReceiveSevenDays(int32_t cid) {
  proto::task::RpcTaskOnekeyAward request;
  request.set_taskid(cid);
  const auto answer =
      co_await Ask<proto::task::RetOnekeyGetTask>({"rpc_get_seven_day_onekey_award", request, true});
  if (!answer) co_return false;
  SevenDaysInfo.Change([&](SevenDays& info) {
    info.set_medal_num(answer->medal_num());
    // Nodes are overwritten by id; tasks that the answer does not name stay.
    for (const auto& node : answer->nodes()) (*info.mutable_tasks())[node.id()] = node;
  });
  co_return true;
}

Task<bool> SevenDayChallenge::PrcReceiveSevenDayskMedal(int32_t cid) {
  const auto answer =
      co_await Ask<proto::task::RetGetTaskMedal>({"rpc_get_seven_day_medal_award", cid, true});
  if (!answer) co_return false;
  // The list is replaced as a whole, so other boxes opened by the same claim show as claimed, too.
  SevenDaysInfo.Change([&](SevenDays& info) { *info.mutable_get_rewards() = answer->get_rewards(); });
  co_return true;
}

// The text is taken by value, since the coroutine may outlive the caller's string.
Task<> SevenDayChallenge::UpdateSevenDays(std::string json) {
  const auto news = FromJson<SevenDays>(json);
  const bool loaded = co_await CheckSevenDayChallengeData();
  // Without a record there is nothing to merge into, and the pushed tasks are dropped.
  if (!loaded) co_return;
  SevenDaysInfo.Change([&](SevenDays& info) {
    // Tasks alone are taken over; medals and claimed boxes keep their held values.
    for (const auto& [id, node] : news.tasks()) (*info.mutable_tasks())[id] = node;
  });
}
