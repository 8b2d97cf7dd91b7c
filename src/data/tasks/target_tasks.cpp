/*
 * Answers what is left, claimable or over on the pages of target tasks, and claims their boxes and
 * the hero page's gift. The data lives in the record of Tasks, which these methods read anew on
 * each call and change after a successful answer. Page is the common entry: the other queries
 * start from it and treat a missing page as one with nothing done.
 */
#include "data/tasks/target_tasks.h"

#include "data/core/ask.h"
#include "data/player/functions.h"
#include "data/player/red_dots.h"
#include "data/tasks/tasks.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "util/contains.h"
#include "util/time_help.h"

using proto::task::TaskNode;

namespace {

constexpr int32_t kBoxOpened = 1;

Held<proto::task::TaskInfo>& TaskRecord() { return Global<Tasks>().TaskInfo; }

// An end of 0 means no limit. The moment of the end itself already counts as over.
bool HasEnded(const proto::task::TargetTaskInfo& page) {
  return page.end() > 0 && Utils::TimeHelp::CurTime() >= page.end();
}

}  // namespace

Task<bool> TargetPages::ReqTaragetTaskBox(int32_t id) {
  const auto answer = co_await Ask<proto::task::TargetTaskBoxRet>({"rpc_target_task_box_award", id, true});
  if (!answer) co_return false;
  TaskRecord().Change([&](proto::task::TaskInfo& held) {
    // Page and box are taken from the answer, not from the request. If the record lacks that page,
    // nothing is marked.
    if (auto* page = Find(*held.mutable_target_tasks()->mutable_data(), answer->task_type()))
      (*page->mutable_box())[answer->id()] = kBoxOpened;
  });
  UpdateRedHot(RedDotType::TargetTask);
  co_return true;
}

Task<bool> TargetPages::ReqTaragetTaskGuildAward() {
  const auto answer =
      co_await Ask<proto::task::TargetTaskGuideRet>({"rpc_target_task_guide_award", "", true});
  if (!answer) co_return false;
  // The flag comes from the server and tells whether the gift is still to be had, as HasGift reads
  // it.
  TaskRecord().Change([&](auto& held) { held.mutable_target_tasks()->set_role_flag(answer->role_flag()); });
  UpdateRedHot(RedDotType::TargetTask);
  co_return true;
}

const proto::task::TargetTaskInfo* TargetPages::Page(int32_t type) const {
  return Find(TaskRecord()->target_tasks().data(), type);
}

bool TargetPages::IsRunning(int32_t type) const {
  // A type that kTargetPages does not list has no gate to ask, so it is not running.
  const auto row = std::ranges::find(kTargetPages, type, &TargetPage::type);
  const auto* page = Page(type);
  return row != std::end(kTargetPages) && page && !HasEnded(*page) &&
         Global<Functions>().FuncUnLock(row->gate);
}

// Unlike IsRunning this does not ask whether the function is open, just whether the page exists
// and has time left. A finished task whose reward is not taken still counts.
bool TargetPages::HasSomethingLeft(int32_t type) const {
  const auto* page = Page(type);
  if (!page || HasEnded(*page)) return false;
  const auto unclaimed = [](const TaskNode& node) { return node.state() != proto::task::TaskReceived; };
  return std::ranges::any_of(Nodes(type), unclaimed) ||
         !std::ranges::all_of(Ladder(type), &Milestone::claimed) || HasGift(type);
}

bool TargetPages::HasGift(int32_t type) const {
  return type == kRoleTargetPage && TaskRecord()->target_tasks().role_flag();
}

std::vector<TaskNode> TargetPages::Nodes(int32_t type, int32_t tagGroup) const {
  std::vector<TaskNode> nodes;
  const auto* page = Page(type);
  if (!page) return nodes;
  for (const auto& [chain, node] : InOrder(page->nodes())) {
    // Node ids are text. A task that the table no longer has, or now gives to another type, is
    // left out. A tagGroup below 1 lets each sub-tab through.
    const auto task = Utils::Table::Load<DRTask>(engine::ParseOr0(node.id()));
    if (task && task->Type == type && (tagGroup < 1 || task->TagGroup == tagGroup)) nodes.push_back(node);
  }
  return nodes;
}

std::vector<Milestone> TargetPages::Ladder(int32_t type) const {
  const auto* page = Page(type);
  std::vector<Milestone> ladder;
  // Without a page the boxes are still listed, with 0 medals and unclaimed, so the track can be
  // drawn before the data is there.
  for (const DRTargetActivity* box : Utils::Table::Group(&DRTargetActivity::Type, type))
    ladder.push_back({box->Id, float(box->ActivityNum), page ? float(page->medal_num()) : 0,
                      IsReceiveTargetTaskBox(*box, type) == ClaimState::Claimed, box->Award});
  return ladder;
}

ClaimState TargetPages::IsReceiveTargetTaskBox(const DRTargetActivity& box, int32_t type) const {
  const auto* page = Page(type);
  if (!page) return ClaimState::Open;
  // Asked before the medals are compared, so an opened box stays claimed even if its threshold now
  // lies above the player's total.
  if (const auto* state = Find(page->box(), box.Id); state && *state == kBoxOpened)
    return ClaimState::Claimed;
  return page->medal_num() >= box.ActivityNum ? ClaimState::Claimable : ClaimState::Open;
}

bool TargetPages::IsVisableTargetTask(int32_t type, int32_t tagGroup) const {
  if (!IsRunning(type)) return false;
  // TaskFinished means done but not yet received, so a task in this state is claimable.
  if (Contains(Nodes(type, tagGroup), proto::task::TaskFinished, &TaskNode::state)) return true;
  // Gift and boxes belong to the page as a whole, so a sub-tab does not light up for them.
  return tagGroup < 1 && (HasGift(type) || AnyClaimable(Ladder(type)));
}
