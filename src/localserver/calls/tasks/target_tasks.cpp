// Target tasks: pages of chains that count from the player's first day. All pages exist from the start,
// because the client merges pushes only into pages that it has; a page's time begins when its function opens.
#include "localserver/calls/tasks/target_tasks.h"

#include "consts.pb.h"
#include "data/tasks/target_tasks.h"
#include "framework/constants.h"
#include "localserver/checks.h"
#include "localserver/claims.h"
#include "localserver/functions.h"
#include "localserver/season.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "util/contains.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using namespace proto::task;

constexpr int32_t kGiftLetters = 2;

auto& PagesIn(TaskInfo& info) { return *info.mutable_target_tasks()->mutable_data(); }

// An update may have given a task to another chain.
void FollowChains(google::protobuf::Map<int32_t, TaskNode>& nodes) {
  // The map is emptied and filled again under each task's present Group. A node of task 12 kept
  // under chain 3 moves to 4 if the table now says so; a node whose task is gone from the table is
  // dropped.
  const auto before = std::exchange(nodes, {});
  for (const auto& [chain, node] : before)
    if (const auto task = Utils::Table::Load<DRTask>(engine::ParseOr0(node.id()))) nodes[task->Group] = node;
}

void Begin(CallContext& call) {
  TaskInfo& info = call.player.Change<TaskInfo>();
  for (const TargetPage& row : kTargetPages) {
    // Has to be asked before the next statement, whose [] creates the page. The flag is thus
    // raised only when the page is new, and a gift that was claimed does not come back.
    if (row.type == kRoleTargetPage && !PagesIn(info).contains(row.type))
      info.mutable_target_tasks()->set_role_flag(true);
    auto& nodes = *PagesIn(info)[row.type].mutable_nodes();
    FollowChains(nodes);
    // A chain keeps a single node, so a task has one only if the chain currently stands at that
    // very task.
    const auto nodeOf = [&](const DRTask& task) {
      const TaskNode* node = Find(nodes, task.Group);
      return node && node->id() == std::to_string(task.Id) ? node : nullptr;
    };
    for (const DRTask* task : MissingTasks(call, row.type, nodeOf))
      nodes[task->Group] = NodeByTotal(call, *task);
  }
}

void Count(CallContext& call, TaskProgressStep step) {
  TaskInfo changed;
  for (const TargetPage& row : kTargetPages) {
    TargetTaskInfo* page = Find(PagesIn(call.player.Change<TaskInfo>()), row.type);
    // An end of 0 means that no time is running: such a page goes on counting, also before its
    // function opens. A page past its end is frozen.
    if (!page || (page->end() > 0 && call.now >= page->end())) continue;
    TargetTaskInfo news;
    if (row.days > 0 && page->end() == 0 && HasOpened(call, row.gate)) {
      using namespace Utils::TimeHelp;
      // The day of opening comes on top of the full days. With 7 days, a page opened on Monday at
      // noon runs until the end of the next Monday. As the end is then no longer 0, this happens
      // once.
      page->set_end(PeriodEnd(Period::day, call.now) + row.days * day);
      news.set_end(page->end());
    }
    for (auto& [chain, node] : *page->mutable_nodes()) {
      const auto task = Utils::Table::Load<DRTask>(engine::ParseOr0(node.id()));
      if (!task || task->MainType != step.what || node.state() != TaskProgress) continue;
      // A node is replaced only when the total has grown, so its value never goes down here.
      if (TaskTotal(call, step.what) <= node.value()) continue;
      node = NodeByTotal(call, *task);
      (*news.mutable_nodes())[chain] = node;
    }
    // A message with no field set has size 0, which means that nothing on this page changed. The
    // medals are added only after this test, since a count above 0 would make every page look
    // changed.
    if (news.ByteSizeLong() == 0) continue;
    news.set_medal_num(page->medal_num());
    PagesIn(changed)[row.type] = news;
  }
  // PagesIn creates target_tasks on first use, so the field is present only if at least one page
  // was added.
  if (changed.has_target_tasks()) PushRecord(call, proto::consts::TaskInfoUpdate, changed);
}

TargetTaskInfo& RunningPage(CallContext& call, int32_t type) {
  const auto row = std::ranges::find(kTargetPages, type, &TargetPage::type);
  TargetTaskInfo* page = Find(PagesIn(call.player.Change<TaskInfo>()), type);
  // The row is checked before it is used below; a type that is in the table but not among the
  // pages is refused here.
  Require(row != std::end(kTargetPages) && page);
  const bool begun = page->end() > 0;  // then its function may have closed since
  Require(begun || HasOpened(call, row->gate), errors::NotOpen);
  // A page without a limit of days keeps an end of 0 and stays open for as long as its function
  // does.
  Require(page->end() == 0 || call.now < page->end(), errors::OutDate);
  return *page;
}

std::string OpenBox(CallContext& call) {
  const auto& box = RowOf<DRTargetActivity>(PayloadNumber(call));
  TargetTaskInfo& page = RunningPage(call, box.Type);
  // The medals are only compared, not spent. The box map serves as a set: having the key means
  // opened, whatever the value.
  RequireClaimable(page.medal_num() >= box.ActivityNum, page.box().contains(box.Id));
  (*page.mutable_box())[box.Id] = 1;
  GrantAward(call, box.Award, "TargetTask");
  TargetTaskBoxRet answer;
  answer.set_id(box.Id);
  answer.set_task_type(box.Type);
  return ToJson(answer);
}

std::string ClaimGift(CallContext& call) {
  // Called for its checks alone; the page itself is not needed.
  RunningPage(call, kRoleTargetPage);
  auto& targets = *call.player.Change<TaskInfo>().mutable_target_tasks();
  // The flag is true while the gift is waiting, so a cleared one means that it has been received.
  Require(targets.role_flag(), errors::AlreadyRecieved);
  targets.set_role_flag(false);
  GrantAward(call, {{Const::RecruitCard, kGiftLetters}}, "TargetTask");
  return ToJson(TargetTaskGuideRet());
}

// Gives ClaimTargetTask the form of a call, so that Ends can hand it over with a list of ids.
std::string ClaimTask(CallContext& call) { return ClaimTargetTask(call, RowOf<DRTask>(PayloadNumber(call))); }

void Ends(CallContext& call) {
  for (const TargetPage& row : kTargetPages) {
    const TargetTaskInfo* page = Find(call.player.Get<TaskInfo>().target_tasks().data(), row.type);
    if (!page) continue;
    const auto& boxes = Utils::Table::Group(&DRTargetActivity::Type, row.type);
    // The order matters: a task can be claimed only once its chain has come to it, and the boxes
    // need the medals that the tasks bring.
    std::vector<Claims> claims{{ClaimTask, IdsOf(InOrderOfChains(row.type))}, {OpenBox, IdsOf(boxes)}};
    // Has no ids, because ClaimGift reads nothing from the request.
    if (row.type == kRoleTargetPage) claims.push_back({ClaimGift});
    MailInstead(call, page->end(), claims);
  }
}

constexpr CallRow kCalls[] = {
    {"rpc_target_task_box_award", OpenBox},
    {"rpc_target_task_guide_award", ClaimGift},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = Begin, .ends = Ends, .count = Count);

bool IsTargetTask(const DRTask& task) { return Contains(kTargetPages, task.Type, &TargetPage::type); }

std::string ClaimTargetTask(CallContext& call, const DRTask& task) {
  TargetTaskInfo& page = RunningPage(call, task.Type);
  TaskNode* node = Find(*page.mutable_nodes(), task.Group);
  // Refuses a task that its chain has already left behind or has not come to yet.
  Require(node && node->id() == std::to_string(task.Id));
  RequireFinished(node);
  node->set_state(TaskReceived);
  NoteClaim(call, task);
  page.set_medal_num(page.medal_num() + task.Medals);
  // The successor starts from the player's total and may be finished at once: with a total of 50
  // and a Require of 40 it can be claimed right away. The last task of a chain keeps its node,
  // marked as received.
  if (task.Next > 0) *node = NodeByTotal(call, RowOf<DRTask>(task.Next, errors::ConfigError));
  GrantAward(call, task.Award, "TargetTask");
  GrantSeasonExp(call, task.SeasonExp);
  RetGetTask answer;
  answer.set_medal_num(page.medal_num());
  answer.set_task_id(std::to_string(task.Id));
  *answer.mutable_tasknode() = *node;
  return ToJson(answer);
}

}  // namespace localserver
