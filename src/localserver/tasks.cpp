/*
 * Keeps a running total for each kind of task and helps task lists to make and mend their nodes.
 * Reports pass through Count, which stores the new total before it calls the groups' hooks, so a
 * hook that asks for TaskTotal sees the new value. The other functions follow chains of DRTask
 * rows linked by Next, with ClaimedTasks remembering claims for which no node may be left.
 */
#include "localserver/tasks.h"

#include "localserver/checks.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "util/contains.h"
#include "util/row_chain.h"

namespace localserver {

using namespace proto::task;

struct TaskTotals {
  engine::OrderedMap<int32_t, int64_t> totals;  // by TaskMainType
  DESCRIBE(totals)
};

struct ClaimedTasks {
  IntList ids;
  DESCRIBE(ids)
};

namespace {

void Count(CallContext& call, TaskProgressStep step) {
  const int64_t before = TaskTotal(call, step.what);
  // A step that does not lift the total is not stored, but the groups still hear of it.
  if (step.After(before) > before) call.player.Change<TaskTotals>().totals[step.what] = step.After(before);
  for (auto* group : Groups())
    if (group->count) group->count(call, step);
}

}  // namespace

void CountTasks(CallContext& call, TaskMainType what, int64_t more) {
  if (more > 0) Count(call, {what, more, false});
}
void RaiseTasks(CallContext& call, TaskMainType what, int64_t value) { Count(call, {what, value, true}); }

int64_t TaskTotal(CallContext& call, int32_t what) {
  const auto& totals = call.player.Get<TaskTotals>().totals;
  // Battles of every kind have been counted since a later version. Until the first one, those of the main
  // levels stand for them.
  return totals.Get(what == BattleCount && !totals.Has(what) ? MainLevelCount : what);
}

TaskNode MakeTaskNode(int32_t id, int64_t value, int64_t require) {
  TaskNode node;
  node.set_id(std::to_string(id));
  node.set_value(value);
  node.set_state(value >= require ? TaskFinished : TaskProgress);
  return node;
}

TaskNode NodeByTotal(CallContext& call, const DRTask& task) {
  return MakeTaskNode(task.Id, TaskTotal(call, task.MainType), task.Require);
}

// Only rows of the same type are searched for a predecessor, by comparing each row with all
// others.
std::vector<const DRTask*> FirstOfChains(int32_t type) {
  const auto& all = Utils::Table::Group(&DRTask::Type, type);
  std::vector<const DRTask*> first;
  for (const DRTask* task : all)
    if (!Contains(all, task->Id, &DRTask::Next)) first.push_back(task);
  return first;
}

void NoteClaim(CallContext& call, const DRTask& task) {
  auto& claimed = call.player.Change<ClaimedTasks>().ids;
  if (!Contains(claimed, task.Id)) claimed.push_back(task.Id);
}

// Walks each chain to its end, so the furthest task with a node or a noted claim decides. In a
// chain 1, 2, 3 with 1 noted as claimed and no nodes, 2 is missing; with nothing known, it is 1.
std::vector<const DRTask*> MissingTasks(CallContext& call, int32_t type,
                                        const std::function<const TaskNode*(const DRTask&)>& nodeOf) {
  std::vector<const DRTask*> missing;
  for (const DRTask* first : FirstOfChains(type)) {
    int32_t next = first->Id;
    std::vector<const DRTask*> before;
    for (const DRTask* task : Utils::Table::ChainFrom<DRTask>(first->Id)) {
      if (const TaskNode* node = nodeOf(*task)) {
        const bool fulfilled = node->state() == TaskProgress && node->value() >= task->Require;
        // A node in progress at 5 is made anew if the row now requires 5; if it requires 8, the 0
        // says that the node can stay.
        next = node->state() == TaskReceived ? task->Next : fulfilled ? task->Id : 0;
        for (const DRTask* claimed : before) NoteClaim(call, *claimed);  // older versions did not
      } else if (Contains(call.player.Get<ClaimedTasks>().ids, task->Id)) {
        next = task->Next;
      }
      // Added only after the check above, so that a task's own node never marks it as claimed,
      // only a node further on.
      before.push_back(task);
    }
    if (const auto task = Utils::Table::Load<DRTask>(next)) missing.push_back(task.Get());
  }
  return missing;
}

std::vector<const DRTask*> InOrderOfChains(int32_t type) {
  std::vector<const DRTask*> tasks;
  for (const DRTask* first : FirstOfChains(type))
    for (const DRTask* task : Utils::Table::ChainFrom<DRTask>(first->Id)) tasks.push_back(task);
  return tasks;
}

// The order matters: the null check guards the two reads below it, and a claimed task, which is
// not TaskFinished either, would otherwise be refused as unfinished.
void RequireFinished(const TaskNode* node) {
  Require(node);
  Require(node->state() != TaskReceived, errors::AlreadyRecieved);
  Require(node->state() == TaskFinished, errors::PreNotFinish);
}

}  // namespace localserver
