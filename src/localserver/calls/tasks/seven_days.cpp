// The seven-day challenge. It begins when its function opens, and its tasks count all that the player has
// done since he started, so that nothing that can be done only once is lost.
#include "activity.pb.h"
#include "consts.pb.h"
#include "data/tasks/seven_day_challenge.h"
#include "localserver/checks.h"
#include "localserver/claims.h"
#include "localserver/functions.h"
#include "localserver/records.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/seven_day_tables.h"
#include "task.pb.h"
#include "util/contains.h"
#include "util/event_days.h"

namespace localserver {
namespace {

using namespace proto::task;
using proto::activity::SevenDays;
using Utils::Table::LoadAll;

// Brings the tasks in progress up to the player's totals, and returns those that changed.
SevenDays UpdateTasks(CallContext& call) {
  SevenDays changed;
  for (const DRSevenDays& task : LoadAll<DRSevenDays>()) {
    // Worked out afresh from the player's total, so progress made before the challenge began is
    // included.
    const TaskNode now = MakeTaskNode(task.Id, TaskTotal(call, task.TaskType), task.Require);
    const TaskNode* before = Find(call.player.Get<SevenDays>().tasks(), now.id());
    // Finished and claimed tasks are left alone; writing the new node over a claimed one would
    // make its reward available again.
    if (before && before->state() != TaskProgress) continue;
    // Reads through Get and calls Change only for a real difference, so a step that moves nothing
    // neither touches the record nor causes a push.
    if (before && before->state() == now.state() && before->value() == now.value()) continue;
    (*call.player.Change<SevenDays>().mutable_tasks())[now.id()] = now;
    (*changed.mutable_tasks())[now.id()] = now;
  }
  return changed;
}

// Returns whether the challenge has begun.
bool BeginWhenOpen(CallContext& call) {
  // A begin_time of 0 means that the challenge has not begun. Both Count and Show come through
  // here, so whichever runs first after the function opens sets the start.
  if (call.player.Get<SevenDays>().begin_time() > 0) return true;
  if (!HasOpened(call, Const::TableDefine::Function::SevenDays)) return false;
  call.player.Change<SevenDays>().set_begin_time(call.now);
  return true;
}

// Progress and rewards end by separate dates. Once this one has passed, the nodes stay as they
// are, while claims go by SevenDaysRewardEnd.
bool TasksCount(CallContext& call) {
  return call.now < SevenDaysTaskEnd(call.player.Get<SevenDays>().begin_time());
}

void Count(CallContext& call, TaskProgressStep) {
  // The kind of step does not matter, because UpdateTasks compares every task with its total.
  if (!BeginWhenOpen(call) || !TasksCount(call)) return;
  const SevenDays changed = UpdateTasks(call);
  if (!changed.tasks().empty()) PushRecord(call, proto::consts::SevenDaysUpdate, changed);
}

// After the end only the dates remain, by which the client hides the challenge.
std::string Show(CallContext& call) {
  Require(BeginWhenOpen(call), errors::NotOpen);
  // The returned changes are not needed here, since the answer carries the whole record.
  if (TasksCount(call)) UpdateTasks(call);
  const int64_t begin = call.player.Get<SevenDays>().begin_time();
  if (call.now < SevenDaysRewardEnd(begin)) return Record<SevenDays>(call);
  SevenDays over;
  over.set_begin_time(begin);
  return ToJson(over);
}

SevenDays& RequireRewardTime(CallContext& call) {
  auto& info = call.player.Change<SevenDays>();
  // Has to come first: the end is reckoned from begin_time, so a challenge that has not begun
  // would otherwise be judged by a meaningless date.
  Require(info.begin_time() > 0, errors::NotOpen);
  Require(call.now < SevenDaysRewardEnd(info.begin_time()), errors::OutDate);
  return info;
}

TaskNode Claim(CallContext& call, const DRSevenDays& task) {
  auto& info = RequireRewardTime(call);
  TaskNode& node = (*info.mutable_tasks())[std::to_string(task.Id)];
  RequireFinished(&node);
  // Since old progress counts, a task of a later day may be finished early. It still has to wait:
  // a task with Days 3 is refused while the day number is 2.
  Require(task.Days <= Utils::TimeHelp::DayNumber(info.begin_time(), call.now), errors::PreNotFinish);
  node.set_state(TaskReceived);
  info.set_medal_num(info.medal_num() + task.Medal);
  // A copy, so that the answer does not depend on what granting the award does to the record.
  const TaskNode claimed = node;
  GrantAward(call, task.Award, "SevenDayChallenge");
  return claimed;
}

std::string ClaimTask(CallContext& call) {
  RetGetTask answer;
  *answer.mutable_tasknode() = Claim(call, RowOf<DRSevenDays>(PayloadNumber(call)));
  answer.set_task_id(answer.tasknode().id());
  // Read after the claim, which has added the task's medals.
  answer.set_medal_num(call.player.Get<SevenDays>().medal_num());
  return ToJson(answer);
}

// Claims a task, and with it the other finished ones of its day.
std::string ClaimDay(CallContext& call) {
  const auto& pressed = RowOf<DRSevenDays>(call.Read<RpcTaskOnekeyAward>().taskid());
  RetOnekeyGetTask answer;
  *answer.add_nodes() = Claim(call, pressed);
  for (const DRSevenDays* task : Utils::Table::Group(&DRSevenDays::Days, pressed.Days)) {
    // Looked up anew for each task, because every claim changes the record. The others share the
    // pressed task's day, so the test of the day holds for them too.
    const TaskNode* node = Find(call.player.Get<SevenDays>().tasks(), std::to_string(task->Id));
    if (node && node->state() == TaskFinished) *answer.add_nodes() = Claim(call, *task);
  }
  answer.set_medal_num(call.player.Get<SevenDays>().medal_num());
  return ToJson(answer);
}

// Opens a box, and with it all others that are reached.
std::string ClaimBoxes(CallContext& call) {
  const auto& pressed = RowOf<DRSevenDaysReward>(PayloadNumber(call));
  auto& info = RequireRewardTime(call);
  const auto opened = [&](int32_t id) { return Contains(info.get_rewards(), id); };
  // Medals are a threshold and are not spent, so one total can open several boxes.
  RequireClaimable(pressed.Medals <= info.medal_num(), opened(pressed.Id));
  // Gathers the goods of all boxes into one grant: two boxes with 10 and 20 of the same item give
  // a single 30.
  IntMap goods;
  for (const DRSevenDaysReward& box : LoadAll<DRSevenDaysReward>()) {
    // With 30 medals and boxes at 10, 20 and 40, pressing the first also opens the second and
    // leaves the third.
    if (box.Medals > info.medal_num() || opened(box.Id)) continue;
    info.add_get_rewards(box.Id);
    for (const auto& [id, count] : box.Award) goods[id] += count;
  }
  RetGetTaskMedal answer;
  answer.set_medal_num(info.medal_num());
  *answer.mutable_get_rewards() = info.get_rewards();
  GrantAward(call, goods, "SevenDayChallengeActive");
  return ToJson(answer);
}

void Ends(CallContext& call) {
  const int64_t end = SevenDaysRewardEnd(call.player.Get<SevenDays>().begin_time());
  // Tasks stand before boxes, because claiming a task adds the medals by which a box is reached.
  MailInstead(
      call, end,
      {{ClaimTask, IdsOf(LoadAll<DRSevenDays>())}, {ClaimBoxes, IdsOf(LoadAll<DRSevenDaysReward>())}});
}

constexpr CallRow kCalls[] = {
    {"rpc_get_seven_day_info", Show},
    {"rpc_get_seven_day_award", ClaimTask},
    {"rpc_get_seven_day_onekey_award", ClaimDay},
    {"rpc_get_seven_day_medal_award", ClaimBoxes},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .ends = Ends, .count = Count);

}  // namespace localserver
