// Invitation codes, their one-time rewards, and the two task lists that go with them: growth tasks for who
// has entered a code, and recruit tasks about those who have entered the player's.
#include "data/social/recruiter.h"

#include "consts.pb.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "localserver/calls/guild/neighbours.h"
#include "localserver/calls/social/recruits.h"
#include "localserver/checks.h"
#include "localserver/claims.h"
#include "localserver/functions.h"
#include "localserver/mail.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/player_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "util/contains.h"
#include "util/text.h"

namespace localserver {
namespace {

using namespace proto::task;
using namespace proto::user;
using Const::TableDefine::Function;
using Utils::Table::LoadAll;

// Either function is enough. A player who has only one of the two open may still enter a code and
// claim the guide rewards.
void RequireOpen(CallContext& call) {
  Require(HasOpened(call, Function::GameRecruiter) || HasOpened(call, Function::ShareInvitationCode),
          errors::NotOpen);
}

// The closing level itself still counts: with a limit of 30, a player at level 30 may bind and one
// at level 31 may not.
bool MayStillBind(CallContext& call) {
  return call.player.Get<LevelInfo>().level_now() <=
         Const::GetTableConst(Const::TableDefine::ConstType::CloseInvitationCodeLevel);
}

// ---- codes

std::string Show(CallContext& call) {
  // Only reads, so asking for the page never issues a code; until IssueCode has run, the code in
  // the answer is empty and the list of recruits too.
  const auto& state = call.player.Get<RecruitState>();
  ResRecruit answer;
  answer.set_code(state.code);
  for (const UseBaseInfo& recruit : RecruitsOf(call)) *answer.add_subordinate() = recruit;
  answer.mutable_rewards()->Assign(state.rewards.begin(), state.rewards.end());
  return ToJson(answer);
}

std::string IssueCode(CallContext& call) {
  // Asking again changes nothing: the code stays the same, and so does code_time, from which
  // RecruitsOf reckons when each recruit joins. Moving that time would make recruits disappear or
  // lose levels.
  auto& state = call.player.Change<RecruitState>();
  if (state.code_time == 0) state.code_time = call.now;
  if (state.code.empty()) state.code = NewInvitationCode(call.random);
  ResRecruitCode answer;
  answer.set_code(state.code);
  return ToJson(answer);
}

std::string PayOnce(CallContext& call, int32_t reward) {
  // The list of paid rows is both the guard against a second payment and what Show sends to the
  // client, so each reward that goes through here has to be added to it.
  auto& state = call.player.Change<RecruitState>();
  Require(!Contains(state.rewards, reward), errors::AlreadyRecieved);
  state.rewards.push_back(reward);
  ResRecruitRewards answer;
  answer.add_rewards(reward);
  answer.set_superior(state.superior);
  GrantAward(call, RowOf<DRRewardSet>(reward, errors::ConfigError).Content, "Recruit");
  return ToJson(answer);
}

std::string Upper(std::string_view text) {
  std::string upper(text);
  // The cast matters: std::toupper is undefined for negative values, which a plain char can have
  // for bytes outside ASCII.
  for (char& letter : upper) letter = char(std::toupper(uint8_t(letter)));
  return upper;
}

std::string BindCode(CallContext& call) {
  const auto request = call.Read<RecruitBindCode>();
  Require(request.id() == RecruitReward::kBind);
  RequireOpen(call);
  // Codes are made of capitals and digits only, so the typed text is folded, trimmed and put in
  // upper case before any comparison.
  const std::string typed = Utils::String::Folded(request.code());
  const std::string code = Upper(engine::Trim(typed));
  const auto& state = call.player.Get<RecruitState>();
  // The order decides which error the player sees: being bound already comes first, then a
  // malformed code, then his own code, and the level limit last.
  Require(state.superior.empty(), errors::AlreadyRecruitCode);
  Require(IsInvitationCode(code), errors::InvalidRecruitCode);
  // His own code passes the proof like any other, so it needs a test of its own. If he has none
  // yet, state.code is empty and cannot match, because IsInvitationCode has already refused short
  // codes.
  Require(code != state.code, errors::NotBindSelfCode);
  Require(MayStillBind(call), errors::NotBindRecruitCode);
  // Has to be set before PayOnce, which copies it into the answer. From here on GrowthTasks is no
  // longer empty.
  call.player.Change<RecruitState>().superior = code;
  return PayOnce(call, RecruitReward::kBind);
}

std::string ClaimGuideReward(CallContext& call) {
  const int32_t reward = call.Read<RecruitGuideAward>().id();
  // The reward for binding is refused here, so that it can be had only through BindCode, with a
  // code.
  Require(reward == RecruitReward::kGrowth || reward == RecruitReward::kShare);
  RequireOpen(call);
  return PayOnce(call, reward);
}

// So that the player has a code to enter.
void InviteWhenOpen(CallContext& call) {
  // Called on each counted step, so it leaves early once the mail has gone out.
  if (call.player.Get<RecruitState>().invited || !HasOpened(call, Function::ShareInvitationCode)) return;
  // Without a neighbour there is nobody to sign the mail, and above the level limit the code would
  // be of no use. The flag stays unset in both cases, so a later step tries again.
  if (LoadAll<DRNeighbour>().empty() || !MayStillBind(call)) return;
  call.player.Change<RecruitState>().invited = true;
  const DRNeighbour& sender = *LoadAll<DRNeighbour>().begin();
  // The code is freshly drawn and belongs to no player. BindCode accepts it all the same, because
  // it checks only the proof letters.
  SendMail(call, {.key = "Social_InviteMail",
                  .args = {NameFor(call, sender.Nick), NewInvitationCode(call.random)}});
}

// ---- tasks

TaskNode NodeOf(CallContext& call, const DRTask& task) {
  // The node made from the total knows progress but not claims; those are kept in growth_claimed
  // and have to be laid over it.
  TaskNode node = NodeByTotal(call, task);
  if (Contains(call.player.Get<RecruitState>().growth_claimed, task.Id)) node.set_state(TaskReceived);
  return node;
}

// Counts the recruits who have cleared the level `Target`; any recruit has cleared level 0.
TaskNode NodeOf(CallContext& call, const DRRecruitSys& task) {
  // A recruit stands on the level after the last one he cleared, hence the strict comparison. With
  // Target 5, recruits at levels 5, 6 and 9 give a count of 2.
  const int32_t level = task.MainType == PassMainLevel ? task.Target : 0;
  const auto count = std::ranges::count_if(RecruitsOf(call),
                                           [&](const UseBaseInfo& recruit) { return recruit.clv() > level; });
  TaskNode node = MakeTaskNode(task.Id, count, task.Require);
  if (Contains(call.player.Get<RecruitState>().recruit_claimed, task.Id)) node.set_state(TaskReceived);
  return node;
}

// Of each chain the first task that is not claimed, or else its last.
template <class TaskRow>
std::vector<const TaskRow*> CurrentOf(const std::vector<const TaskRow*>& all, const IntList& claimed) {
  std::vector<const TaskRow*> current;
  for (const TaskRow* task : all) {
    // Looks for the predecessor, the row whose Next is this task. The first task of a chain has
    // none and is always reached.
    const auto before = std::ranges::find(all, task->Id, &TaskRow::Next);
    const bool reached = before == all.end() || Contains(claimed, (*before)->Id);
    // In a chain 1, 2, 3 with task 1 claimed, 1 is passed over, 2 is current, and 3 is not reached
    // because 2 is unclaimed. Once all are claimed, 3 remains, since its Next is 0.
    if (reached && (task->Next == 0 || !Contains(claimed, task->Id))) current.push_back(task);
  }
  return current;
}

std::vector<const DRTask*> GrowthTasks(CallContext& call) {
  const auto& state = call.player.Get<RecruitState>();
  // Without a superior there are no current tasks, which empties the list for the client and also
  // makes Claim refuse every growth task.
  if (state.superior.empty()) return {};
  return CurrentOf(Utils::Table::Group(&DRTask::Type, int32_t(Growth)), state.growth_claimed);
}

std::vector<const DRRecruitSys*> RecruitTasks(CallContext& call) {
  std::vector<const DRRecruitSys*> all;
  // Keeps the addresses of the table's own rows. Claim finds its task among them by address, so
  // copies of the rows would never match.
  for (const DRRecruitSys& task : LoadAll<DRRecruitSys>()) all.push_back(&task);
  return CurrentOf(all, call.player.Get<RecruitState>().recruit_claimed);
}

// The row type that Tasks returns selects the NodeOf overload, and so whether progress comes from
// the player's totals or from his recruits.
template <class Answer, auto Tasks>
std::string ListTasks(CallContext& call) {
  Answer answer;
  for (const auto* task : Tasks(call)) *answer.add_nodes() = NodeOf(call, *task);
  return ToJson(answer);
}

// Answers the task's own node, or its successor's.
template <class TaskRow>
std::string Claim(CallContext& call, int32_t id, const std::vector<const TaskRow*>& current,
                  IntList& claimed) {
  const TaskRow& task = RowOf<TaskRow>(id);
  // Being finished is not enough: the task must also be the current one of its chain, so a later
  // task cannot be claimed ahead of an earlier one. The second argument tells a repeated claim
  // from one that is too early.
  RequireClaimable(Contains(current, &task) && NodeOf(call, task).state() == TaskFinished,
                   Contains(claimed, id));
  // Comes before the answer is built, because NodeOf reads this same list. The last task of a
  // chain then shows as received instead of finished.
  claimed.push_back(id);
  GrantAward(call, task.Award, "RecruitTask");
  RetGetTask answer;
  // The id is that of the claimed task, even when the node that follows is the successor's.
  answer.set_task_id(std::to_string(id));
  *answer.mutable_tasknode() =
      NodeOf(call, task.Next > 0 ? RowOf<TaskRow>(task.Next, errors::ConfigError) : task);
  return ToJson(answer);
}

std::string ClaimGrowthTask(CallContext& call) {
  return Claim(call, call.Read<ReqGrowthTaskAward>().id(), GrowthTasks(call),
               call.player.Change<RecruitState>().growth_claimed);
}

std::string ClaimRecruitTask(CallContext& call) {
  return Claim(call, call.Read<ReqRecruitTaskAward>().id(), RecruitTasks(call),
               call.player.Change<RecruitState>().recruit_claimed);
}

void Count(CallContext& call, TaskProgressStep step) {
  InviteWhenOpen(call);
  ResGrowthTask changed;
  // Nothing is stored here, since the nodes are worked out from totals; the step only tells which
  // kind of task to send again.
  for (const DRTask* task : GrowthTasks(call))
    if (task->MainType == step.what) *changed.add_nodes() = NodeOf(call, *task);
  if (!changed.nodes().empty()) call.Push(proto::consts::GrowTaskUpdate, ToJson(changed));
}

constexpr CallRow kCalls[] = {
    {"rpc_recruit", Show},
    {"rpc_recruit_code", IssueCode},
    {"rpc_recruit_bind_code", BindCode},
    {"rpc_recruit_guide_award", ClaimGuideReward},
    {"rpc_growth_task", ListTasks<ResGrowthTask, GrowthTasks>},
    {"rpc_growth_task_award", ClaimGrowthTask},
    {"rpc_recruit_task", ListTasks<ResRecruitTask, RecruitTasks>},
    {"rpc_recruit_task_award", ClaimRecruitTask},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .count = Count);

}  // namespace localserver
