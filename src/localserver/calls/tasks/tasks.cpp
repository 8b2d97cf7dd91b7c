// Daily and weekly tasks, which count from the start of their period and fill medal boxes, and achievements,
// which count from the player's first day, come in chains and fill achievement levels.
#include "localserver/tasks.h"

#include "consts.pb.h"
#include "data/tasks/tasks.h"
#include "localserver/checks.h"
#include "localserver/claims.h"
#include "localserver/functions.h"
#include "localserver/limits.h"
#include "localserver/records.h"
#include "localserver/season.h"
#include "localserver/wallet.h"
#include "tables/activity_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "util/contains.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using namespace proto::task;
using Kind = Const::TableDefine::TaskType;
using Nodes = google::protobuf::Map<std::string, TaskNode>;

// Boxes and achievement levels are rows of the same table, told apart by Type.
const auto& BoxesOf(Kind kind) { return Utils::Table::Group(&DRActivity::Type, int32_t(kind)); }

void Put(Nodes& nodes, const TaskNode& node) { nodes[node.id()] = node; }

// The achievement level with this id, or else the one behind it; null behind the last.
const DRActivity* LevelFrom(int32_t id) {
  // The first row with a large enough Id is the right one only while the group stands in ascending
  // Id order. With levels 1, 2 and 4, asking for 3 yields 4, and asking for 5 yields null.
  const auto& levels = BoxesOf(Kind::Achievement);
  const auto level = std::ranges::find_if(levels, [id](const DRActivity* row) { return row->Id >= id; });
  return level == levels.end() ? nullptr : *level;
}

// The claimed level uses up its points, unless it is the last one.
void LeaveLevel(AchieveTask& achievements) {
  // Loaded before achieve_id moves on; if the table no longer has that level, no points are taken.
  // 70 points on a level of 50 leave 20 for the next one. Behind the last level, id and points
  // stay and only all_finish is set.
  const auto claimed = Utils::Table::Load<DRActivity>(achievements.achieve_id());
  const DRActivity* next = LevelFrom(achievements.achieve_id() + 1);
  achievements.set_all_finish(!next);
  if (!next) return;
  achievements.set_achieve_id(next->Id);
  const int32_t used = claimed ? claimed->MedalsNum : 0;
  achievements.set_achieve_point(std::max(0, achievements.achieve_point() - used));
}

// An update may have added levels, or removed his.
void FindLevel(AchieveTask& achievements) {
  if (BoxesOf(Kind::Achievement).empty()) return;
  // The last level kept its points when it was claimed. If a level follows it now, they are taken
  // off here.
  if (achievements.all_finish()) LeaveLevel(achievements);
  // A removed level gives way to the next higher one. If there is none, the id rests on the last
  // level and all_finish blocks a claim in ClaimLevel.
  const DRActivity* level = LevelFrom(achievements.achieve_id());
  if (!level) achievements.set_all_finish(true);
  achievements.set_achieve_id(level ? level->Id : BoxesOf(Kind::Achievement).back()->Id);
}

// ---- Counting

void Begin(CallContext& call) {
  auto& achievements = *call.player.Change<TaskInfo>().mutable_achieve_tasks();
  FindLevel(achievements);
  const auto nodeOf = [&](const DRTask& task) { return Find(achievements.tasks(), std::to_string(task.Id)); };
  for (const DRTask* task : MissingTasks(call, int32_t(Kind::Achievement), nodeOf))
    Put(*achievements.mutable_tasks(), NodeByTotal(call, *task));
}

template <class Section>
void Restart(CallContext& call, Section& section, Kind kind) {
  // Clear also drops the medals and the opened boxes, so task_time must be written after it.
  section.Clear();
  section.set_task_time(call.now);
  for (const DRTask* task : Utils::Table::Group(&DRTask::Type, int32_t(kind)))
    Put(*section.mutable_tasks(), MakeTaskNode(task->Id, 0, task->Require));
}

void NewDay(CallContext& call) {
  auto& info = call.player.Change<TaskInfo>();
  Restart(call, *info.mutable_daily_tasks(), Kind::DailyTask);
  // Tests the week in which the list began, so a player who was away on the first day of a week
  // still gets its new tasks later.
  if (!InThisPeriod(call, Period::week, info.weekly_tasks().task_time()))
    Restart(call, *info.mutable_weekly_tasks(), Kind::WeeklyTask);
  // Comes after the restarts, so that this login counts in the new lists and is not wiped with the
  // old ones.
  CountTasks(call, LoginGameCount, 1);
}

void Count(CallContext& call, TaskProgressStep step) {
  TaskInfo& info = call.player.Change<TaskInfo>();
  TaskInfo changed;
  // `section` is the accessor of one list and is applied to `info` and `changed` alike, so a
  // raised node lands in the same list of both.
  const auto raise = [&](auto* (TaskInfo::*section)()) {
    for (auto& [id, node] : *(info.*section)()->mutable_tasks()) {
      const auto task = Utils::Table::Load<DRTask>(engine::ParseOr0(id));
      if (!task || task->MainType != step.what || node.state() != TaskProgress) continue;
      if (step.After(node.value()) <= node.value()) continue;
      node = MakeTaskNode(task->Id, step.After(node.value()), task->Require);
      // Asking `changed` for a list creates it, and even an empty one takes up bytes. Done before
      // the checks above, this would make the size test below push an update without content.
      Put(*(changed.*section)()->mutable_tasks(), node);
    }
  };
  raise(&TaskInfo::mutable_daily_tasks);
  raise(&TaskInfo::mutable_weekly_tasks);
  raise(&TaskInfo::mutable_achieve_tasks);
  if (changed.ByteSizeLong() > 0) PushRecord(call, proto::consts::TaskInfoUpdate, changed);
}

// ---- Claiming a task

// A claimed achievement stays in the list, and its successor joins it.
void Claim(CallContext& call, Nodes& nodes, const DRTask& task) {
  TaskNode* node = Find(nodes, std::to_string(task.Id));
  RequireFinished(node);
  node->set_state(TaskReceived);
  // The successor starts from its total so far and not from 0, so progress made before it joined
  // the list counts.
  if (task.Next > 0) Put(nodes, NodeByTotal(call, RowOf<DRTask>(task.Next, errors::ConfigError)));
  if (!task.Award.empty()) Grant(call, task.Award, "Task");
  GrantSeasonExp(call, task.SeasonExp);
}

// The whole list, the tapped task first.
RetOnekeyGetTask AnswerWith(const Nodes& nodes, const DRTask& tapped) {
  // Claim must have run first: at() needs the id to be in the list.
  const std::string id = std::to_string(tapped.Id);
  RetOnekeyGetTask answer;
  *answer.add_nodes() = nodes.at(id);
  for (const auto& [otherId, other] : InOrder(nodes))
    if (otherId != id) *answer.add_nodes() = other;
  return answer;
}

// Claims a task, and with it the other finished ones of its list.
template <class Section>
std::string ClaimForMedals(CallContext& call, Section& section, const DRTask& tapped) {
  const auto claim = [&](const DRTask& task) {
    Claim(call, *section.mutable_tasks(), task);
    section.set_medal_num(section.medal_num() + task.Medals);
  };
  // The tapped task goes first, so that an unfinished one refuses the call. It is TaskReceived
  // afterwards, and the loop passes it over.
  claim(tapped);
  // Walks the table and not the map, because Claim may insert a successor into the map. At 10
  // medals each, the tapped task and two other finished ones raise medal_num by 30.
  for (const DRTask* task : Utils::Table::Group(&DRTask::Type, tapped.Type)) {
    const TaskNode* node = Find(section.tasks(), std::to_string(task->Id));
    if (node && node->state() == TaskFinished) claim(*task);
  }
  RetOnekeyGetTask answer = AnswerWith(section.tasks(), tapped);
  answer.set_medal_num(section.medal_num());
  return ToJson(answer);
}

std::string ClaimTask(CallContext& call) {
  const DRTask& task = RowOf<DRTask>(call.Read<RpcTaskOnekeyAward>().taskid());
  auto& info = call.player.Change<TaskInfo>();
  if (Kind(task.Type) == Kind::DailyTask) return ClaimForMedals(call, *info.mutable_daily_tasks(), task);
  if (Kind(task.Type) == Kind::WeeklyTask) return ClaimForMedals(call, *info.mutable_weekly_tasks(), task);
  // Achievements are claimed one at a time. Their medals become points towards the current level,
  // and the answer carries these points as medal_num.
  AchieveTask& achievements = *info.mutable_achieve_tasks();
  Claim(call, *achievements.mutable_tasks(), task);
  RetOnekeyGetTask answer = AnswerWith(achievements.tasks(), task);
  achievements.set_achieve_point(achievements.achieve_point() + task.Medals);
  answer.set_medal_num(achievements.achieve_point());
  return ToJson(answer);
}

// ---- Boxes and achievement levels

// Opens every box that is reached, not only the tapped one.
template <class Section>
std::string OpenBoxes(CallContext& call, Section& section, const DRActivity& tapped) {
  const auto opened = [&](int32_t id) { return Contains(section.get_rewards(), id); };
  RequireClaimable(section.medal_num() >= tapped.MedalsNum, opened(tapped.Id));
  IntMap award;
  // Medals are compared, not spent. With 60 medals, boxes at 20, 40, 60 and 80 and the first one
  // opened, a tap on the third opens the second and third. Their awards are summed into one grant
  // with one notice.
  for (const DRActivity* box : BoxesOf(Kind(tapped.Type))) {
    if (opened(box->Id) || section.medal_num() < box->MedalsNum) continue;
    section.add_get_rewards(box->Id);
    for (const auto& [item, count] : box->Award) award[item] += count;
  }
  GrantAward(call, award, "TaskActive");
  RetGetTaskMedal answer;
  answer.set_medal_num(section.medal_num());
  *answer.mutable_get_rewards() = section.get_rewards();
  return ToJson(answer);
}

std::string ClaimLevel(CallContext& call, AchieveTask& achievements, const DRActivity& level, bool doubled) {
  Require(level.Id == achievements.achieve_id());
  // The last level keeps its id and points after its claim, so all_finish is what stops a second
  // one.
  RequireClaimable(achievements.achieve_point() >= level.MedalsNum, achievements.all_finish());
  Grant(call, AchievementLevelAward(level, achievements.ad_times(), doubled), "TaskActive");
  if (doubled) achievements.set_ad_times(achievements.ad_times() + 1);
  // Must follow the grant, which is for the level being left. The answer then shows the points
  // left over and the id of the next level, or the same id behind the last.
  LeaveLevel(achievements);
  RetGetTaskMedal answer;
  answer.set_medal_num(achievements.achieve_point());
  answer.set_achieve_adtime(achievements.ad_times());
  answer.add_get_rewards(achievements.achieve_id());
  return ToJson(answer);
}

std::string ClaimMedals(CallContext& call) {
  const TextMap request = PayloadTexts(call);
  const DRActivity& box = RowOf<DRActivity>(ParseNumber(request.Get("id")));
  auto& info = call.player.Change<TaskInfo>();
  if (Kind(box.Type) == Kind::DailyTask) return OpenBoxes(call, *info.mutable_daily_tasks(), box);
  if (Kind(box.Type) == Kind::WeeklyTask) return OpenBoxes(call, *info.mutable_weekly_tasks(), box);
  return ClaimLevel(call, *info.mutable_achieve_tasks(), box, request.Get("double") == "1");
}

// The day's tasks and boxes end with their day: else every morning would bring a mail.
void Ends(CallContext& call) {
  if (!HasOpened(call, Const::TableDefine::Function::DailyTasks)) return;
  const int64_t began = call.player.Get<TaskInfo>().weekly_tasks().task_time();
  const auto& tasks = Utils::Table::Group(&DRTask::Type, int32_t(Kind::WeeklyTask));
  // The end is that of the week in which the list began, not of the current one. Tasks stand
  // before boxes, since claiming them adds the medals that the boxes ask for.
  MailInstead(call, Utils::TimeHelp::PeriodEnd(Period::week, began),
              {{ClaimTask, IdsOf(tasks), "taskId"}, {ClaimMedals, IdsOf(BoxesOf(Kind::WeeklyTask)), "id"}});
}

constexpr CallRow kCalls[] = {
    {"rpc_get_task_info", FullRecord<TaskInfo>},
    {"rpc_onekey_task_award", ClaimTask},
    {"rpc_get_task_medal_award", ClaimMedals},
};

}  // namespace

// Ends has to see the old week before NewDay clears it: Restart wipes the tasks and medals that it
// reads.
SERVER_GROUP(.calls = kCalls, .begin = Begin, .ends = Ends, .new_day = NewDay, .count = Count);

}  // namespace localserver
