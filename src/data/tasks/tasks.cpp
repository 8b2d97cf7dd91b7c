/*
 * Keeps the record of daily, weekly, achievement, common and target tasks, claims their rewards
 * and lists what can be claimed. A claim asks the server, writes the answer into TaskInfo and then
 * tells listeners or the red dots, in this order, so that they read the new state. Pushes are
 * merged into a record that is already loaded. Daily and weekly tasks have a track of boxes,
 * whereas achievements have one level at a time, which is why they take their own branch in most
 * steps.
 */
#include "data/tasks/tasks.h"

#include "consts.pb.h"
#include "data/core/ask_into.h"
#include "data/core/loads.h"
#include "data/player/analytics_events.h"
#include "data/player/red_dots.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "platform/analytics.h"
#include "protocol/messages.h"
#include "tables/activity_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "util/contains.h"
#include "util/table.h"

using Utils::Table::Load;

namespace {

using Kind = Tasks::Kind;
using proto::task::TaskNode;

// Adds or overwrites by id and removes nothing, so news may be partial.
template <class Map>
void Merge(const Map& news, Map& held) {
  for (auto& [id, node] : news) held[id] = node;
}

// An update may have removed a task, or given it to another list.
template <class Section>
std::vector<TaskNode> NodesOf(const Section& section, Kind kind) {
  std::vector<TaskNode> nodes;
  for (const auto& [id, node] : section.tasks())
    if (const auto task = Load<DRTask>(engine::ParseOr0(id)); task && Kind(task->Type) == kind)
      nodes.push_back(node);
  // The map has no order of its own, and as text "10" would come before "9", so the ids are
  // compared as numbers.
  std::ranges::sort(nodes, {}, [](const TaskNode& node) { return engine::ParseOr0(node.id()); });
  return nodes;
}

// Each box gets the section's medal total as its progress; claimed are those whose id is in the
// section's list.
template <class Section>
std::vector<Milestone> BoxesOf(const Section& section, Kind kind) {
  std::vector<Milestone> ladder;
  for (const DRActivity* box : Utils::Table::Group(&DRActivity::Type, int32_t(kind)))
    ladder.push_back({box->Id, float(box->MedalsNum), float(section.medal_num()),
                      Contains(section.get_rewards(), box->Id), box->Award});
  return ladder;
}

// The answer is the complete list. Clearing first drops a claimed task whose place the next of its
// chain has taken under another id.
template <class Section>
void ReplaceNodes(Section& section, const proto::task::RetOnekeyGetTask& answer) {
  section.clear_tasks();
  for (const TaskNode& node : answer.nodes()) (*section.mutable_tasks())[node.id()] = node;
}

// The server opens all boxes that are reached, whichever was tapped.
template <class Section>
void OpenBoxes(Section& section, const DRActivity& tapped, int32_t medals) {
  // The list is rebuilt from the medals: with 60 of them and boxes at 20, 40 and 80, the first two
  // are entered. The tapped box is entered regardless, because the server has confirmed it. It is
  // recognised by its address, so it has to be the table's own row.
  section.clear_get_rewards();
  for (const DRActivity* box : Utils::Table::Group(&DRActivity::Type, tapped.Type))
    if (box->MedalsNum <= medals || box == &tapped) section.add_get_rewards(box->Id);
}

// The answer names the next level, or the same one when it was the last.
void MoveToNextLevel(proto::task::AchieveTask& section, const proto::task::RetGetTaskMedal& answer) {
  // In this answer the first entry of get_rewards is a level to go to, not a claimed box. It has
  // to be compared with achieve_id before that is overwritten; an equal or missing one ends the
  // ladder.
  section.set_achieve_point(answer.medal_num());
  section.set_ad_times(answer.achieve_adtime());
  if (answer.get_rewards().empty() || answer.get_rewards(0) == section.achieve_id())
    section.set_all_finish(true);
  else
    section.set_achieve_id(answer.get_rewards(0));
}

}  // namespace

Task<bool> Tasks::PrcGetTaskInfo() { return LoadInto({"rpc_get_task_info"}, TaskInfo); }

// The answer's node is the task itself, or the next of its chain.
Task<bool> Tasks::PrcReceiveTask(int32_t id) {
  const auto answer = co_await Ask<proto::task::RetGetTask>({"rpc_get_task_award", std::to_string(id), true});
  if (!answer) co_return false;
  TaskInfo.Change([&](proto::task::TaskInfo& held) {
    // The next task of a chain has another id, so the old entry is erased and the new one
    // inserted. The erase also finds the right group: one that did not hold the task gets nothing.
    for (auto& [type, group] : *held.mutable_common_tasks()->mutable_task_info())
      if (group.mutable_tasks()->erase(answer->task_id()) > 0)
        (*group.mutable_tasks())[answer->tasknode().id()] = answer->tasknode();
    const auto task = Load<DRTask>(id);
    // Common tasks have no medals, but a target page does, so its total is set along with the
    // node.
    if (auto* page = task ? Find(*held.mutable_target_tasks()->mutable_data(), task->Type) : nullptr) {
      page->set_medal_num(answer->medal_num());
      // Target nodes are keyed by chain and not by task id, so the successor simply overwrites its
      // predecessor.
      if (auto* node = Find(*page->mutable_nodes(), task->Group)) *node = answer->tasknode();
    }
  });
  // Raised after the change, so that a listener who reads TaskInfo finds the successor already
  // there.
  UpdateTaskInfo.Raise(*answer);
  co_return true;
}

// The answer has all nodes of the task's kind, the claimed one first.
Task<bool> Tasks::RpcReceiveTask(int32_t id) {
  proto::task::RpcTaskOnekeyAward request;
  request.set_taskid(id);
  const auto answer = co_await Ask<proto::task::RetOnekeyGetTask>({"rpc_onekey_task_award", request, true});
  if (!answer) co_return false;
  TaskInfo.Change([&](proto::task::TaskInfo& held) {
    // The kind comes from the table row of the task that was asked for, and picks the section that
    // the whole answer replaces.
    const auto kind = Kind(Load<DRTask>(id)->Type);
    if (kind == Kind::DailyTask) {
      ReplaceNodes(*held.mutable_daily_tasks(), *answer);
      held.mutable_daily_tasks()->set_medal_num(answer->medal_num());
    } else if (kind == Kind::WeeklyTask) {
      ReplaceNodes(*held.mutable_weekly_tasks(), *answer);
      held.mutable_weekly_tasks()->set_medal_num(answer->medal_num());
    } else {
      ReplaceNodes(*held.mutable_achieve_tasks(), *answer);
      // Achievements keep their total in achieve_point; the answer has it in the same field as the
      // medals of the others.
      held.mutable_achieve_tasks()->set_achieve_point(answer->medal_num());
    }
  });
  UpdateNewTaskInfo.Raise(*answer);
  UpdateRedHot(RedDotType::Task);
  co_return true;
}

Task<bool> Tasks::PrcReceiveTaskMedal(int32_t id, bool doubled) {
  // Both values travel as text, the choice to double as 1 or 0.
  const TextMap request{{"id", std::to_string(id)}, {"double", doubled ? "1" : "0"}};
  const auto answer = co_await Ask<proto::task::RetGetTaskMedal>({"rpc_get_task_medal_award", request, true});
  if (!answer) co_return false;
  TaskInfo.Change([&](proto::task::TaskInfo& held) {
    const DRActivity& box = *Load<DRActivity>(id);
    // Daily and weekly boxes are marked by the medal total, so one claim may open several. An
    // achievement level has no list of opened boxes and moves on instead.
    if (Kind(box.Type) == Kind::DailyTask)
      OpenBoxes(*held.mutable_daily_tasks(), box, answer->medal_num());
    else if (Kind(box.Type) == Kind::WeeklyTask)
      OpenBoxes(*held.mutable_weekly_tasks(), box, answer->medal_num());
    else
      MoveToNextLevel(*held.mutable_achieve_tasks(), *answer);
  });
  UpdateRedHot(RedDotType::Task);
  co_return true;
}

// Any kind but these three has no section here and gives an empty list.
std::vector<TaskNode> Tasks::Nodes(Kind kind) const {
  if (kind == Kind::DailyTask) return NodesOf(TaskInfo->daily_tasks(), kind);
  if (kind == Kind::WeeklyTask) return NodesOf(TaskInfo->weekly_tasks(), kind);
  if (kind == Kind::Achievement) return NodesOf(TaskInfo->achieve_tasks(), kind);
  return {};
}

std::vector<Milestone> Tasks::MedalLadder(Kind kind) const {
  if (kind == Kind::DailyTask) return BoxesOf(TaskInfo->daily_tasks(), kind);
  if (kind == Kind::WeeklyTask) return BoxesOf(TaskInfo->weekly_tasks(), kind);
  const auto& achievements = TaskInfo->achieve_tasks();
  // A level id below 1 means that there is no current level, hence no ladder.
  if (kind != Kind::Achievement || achievements.achieve_id() < 1) return {};
  const auto level = Load<DRActivity>(achievements.achieve_id());
  if (!level) return {};
  // The ladder has a single step, the current level. It counts as claimed only when the last level
  // is done, because otherwise a claim moves on to the next one.
  return {{level->Id, float(level->MedalsNum), float(achievements.achieve_point()), achievements.all_finish(),
           level->Award}};
}

// A finished task that waits for its claim is enough, and so is a box that is reached and
// unopened.
bool Tasks::IsReceiveTask(Kind kind) const {
  return Contains(Nodes(kind), proto::task::TaskFinished, &TaskNode::state) ||
         AnyClaimable(MedalLadder(kind));
}

bool Tasks::IsReceiveCommonTask(int32_t group) const {
  const auto* tasks = Find(TaskInfo->common_tasks().task_info(), group);
  // A task that the table hides must not cause a notice, since the player could not find it. A
  // group that the record lacks gives false.
  return tasks && std::ranges::any_of(tasks->tasks(), [](const auto& entry) {
           const auto row = Utils::Table::Load<DRTask>(engine::ParseOr0(entry.second.id()));
           return row && row->IsShow && entry.second.state() == proto::task::TaskFinished;
         });
}

// Only nodes are taken over, and only into sections that the record has.
void Tasks::UpdateTask(const proto::task::TaskInfo& news) {
  // A push before the first load is dropped; merging it would make a partial record look like the
  // full one.
  if (!TaskInfo.Loaded()) return;
  TaskInfo.Change([&](proto::task::TaskInfo& held) {
    // The has_ checks matter because the mutable_ accessors would create a missing section, which
    // would then seem to be present.
    if (held.has_daily_tasks())
      Merge(news.daily_tasks().tasks(), *held.mutable_daily_tasks()->mutable_tasks());
    if (held.has_weekly_tasks())
      Merge(news.weekly_tasks().tasks(), *held.mutable_weekly_tasks()->mutable_tasks());
    if (held.has_achieve_tasks())
      Merge(news.achieve_tasks().tasks(), *held.mutable_achieve_tasks()->mutable_tasks());
    for (auto& [type, group] : news.common_tasks().task_info())
      if (auto* known = Find(*held.mutable_common_tasks()->mutable_task_info(), type))
        Merge(group.tasks(), *known->mutable_tasks());
    for (auto& [type, info] : news.target_tasks().data())
      if (auto* known = Find(*held.mutable_target_tasks()->mutable_data(), type)) {
        known->set_medal_num(info.medal_num());
        // A push without an end leaves the known one; writing 0 would turn a limited page into one
        // that never ends.
        if (info.end() >= 1) known->set_end(info.end());
        Merge(info.nodes(), *known->mutable_nodes());
      }
  });
  // Target tasks have a red dot of their own, which is refreshed only when the push brings some.
  if (news.has_target_tasks()) UpdateRedHot(RedDotType::TargetTask);
}

void Tasks::UpdateMainline(const proto::task::TaskNode& node) {
  // The main line has a holder apart from TaskInfo, with a single node that is replaced whole.
  MainlineTaskInfo.Change([&](auto& info) { *info.mutable_node() = node; });
}

int32_t AchievementBonus(int32_t adTimes) {
  // With a constant of 10 and 3 ads watched the bonus is 30.
  return Const::GetTableConst(proto::consts::AchievementAdDiamond) * adTimes;
}

IntMap AchievementLevelAward(const DRActivity& level, int32_t adTimes, bool doubled) {
  IntMap award;
  // The bonus is added to each item of the award before doubling: a count of 100 with a bonus of
  // 30 becomes (100 + 30) * 2 = 260.
  for (const auto& [id, count] : level.Award)
    award[id] = (count + AchievementBonus(adTimes)) * (doubled ? 2 : 1);
  return award;
}

// Achievements are reported as an event of their own; other tasks share one event and are told
// apart by their type.
void ReportTaskClaim(const DRTask& task) {
  const std::string id = std::to_string(task.Id);
  if (Kind(task.Type) == Kind::Achievement)
    ChannelLogic::SendShuShuEvent("achievement_unlock",
                                  {{"reason", "领取奖励"}, {"task_name", task.Desc}, {"task_id", id}});
  else
    ChannelLogic::SendShuShuEvent("repetition_work", {{"reason", "任务奖励"},
                                                      {"TaskType", std::to_string(task.Type)},
                                                      {"task_name", task.Desc},
                                                      {"task_id", id}});
}

void ReportTaskParticipation() { Participate(Participation::Tasks); }
