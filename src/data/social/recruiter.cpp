/*
 * Holds the player's recruiting record and two task lists, one for growth tasks and one for
 * recruiting tasks. The Init calls load them, and pushes and claims then change single tasks
 * through the shared Put. Claimed one-time rewards are collected in the record by AddRewards, and
 * IsClaimed reads them there. The operations wait for the server's answer before changing held
 * data, so a failed call leaves it as it was.
 */
#include "data/social/recruiter.h"

#include "data/core/ask_into.h"
#include "data/core/loads.h"
#include "data/levels/levels.h"
#include "data/player/analytics_events.h"
#include "data/player/red_dots.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "platform/analytics.h"
#include "tables/player_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "user.pb.h"
#include "util/contains.h"
#include "util/table.h"

using namespace proto::task;
using namespace proto::user;

namespace {

// Puts the node in the place of the one with `id`, or at the end.
template <class List>
void Put(List& list, const std::string& id, const TaskNode& node) {
  // The id is passed apart from the node because the two can differ after a claim: if task 5 was
  // claimed and node 6 comes back, 6 takes the place of 5.
  FindOrAdd(*list.mutable_nodes(), id, &TaskNode::id) = node;
}

template <class List>
void Merge(Held<List>& held, const std::string& json) {
  // An empty push changes no task and leaves the red dot alone.
  if (json.empty()) return;
  const auto news = FromJson<List>(json);
  held.Change([&](List& list) {
    // Tasks that the push does not mention stay as they are.
    for (const TaskNode& node : news.nodes()) Put(list, node.id(), node);
  });
  UpdateRedHot(RedDotType::GameRecruiter);
}

// The answer's node is the claimed task itself, or the next of its chain.
template <class Request, class List>
Task<bool> Claim(std::string call, int32_t cid, Held<List>* held) {
  // The list is reached through a pointer after the wait for the answer, so it must outlive the
  // call; both callers pass a member of the feature.
  Request request;
  request.set_id(cid);
  const auto answer = co_await Ask<RetGetTask>({call, request, true});
  if (!answer) co_return false;
  held->Change([&](List& list) { Put(list, answer->task_id(), answer->tasknode()); });
  UpdateRedHot(RedDotType::GameRecruiter);
  co_return true;
}

}  // namespace

// Reads the held record, so the result is only as fresh as the last load or claim.
bool Recruiter::IsClaimed(int32_t reward) const { return Contains(GameRecruitInfo->rewards(), reward); }

bool Recruiter::MayEnterCode() const {
  // The limit itself still counts: with a limit of 20, a player at level 20 may enter a code and
  // one at 21 may not.
  return Global<Levels>().LevelInfo->level_now() <=
         Const::GetTableConst(Const::TableDefine::ConstType::CloseInvitationCodeLevel);
}

// The reward for entering a code marks who has done so, and keeps the page for him after he has
// passed the level limit.
bool Recruiter::HasGrowthPage() const { return MayEnterCode() || IsClaimed(RecruitReward::kBind); }

Task<bool> Recruiter::InitGameRecruitInfo() { return LoadInto({"rpc_recruit", "", true}, GameRecruitInfo); }
Task<bool> Recruiter::InitGrowTaskInfo() { return LoadInto({"rpc_growth_task", "", true}, GrowTaskInfo); }
Task<bool> Recruiter::InitRecruitTaskInfo() {
  return LoadInto({"rpc_recruit_task", "", true}, RecruitTaskInfo);
}

Task<bool> Recruiter::ReqGameRecruitCode() {
  const auto answer = co_await Ask<ResRecruitCode>({"rpc_recruit_code", "", true});
  // Only the code is replaced; the claimed rewards in the same record stay.
  if (answer) GameRecruitInfo.Change([&](ResRecruit& info) { info.set_code(answer->code()); });
  co_return answer.has_value();
}

Task<bool> Recruiter::ReqBindGameRecruitCode(std::string code) {
  RecruitBindCode request;
  request.set_id(RecruitReward::kBind);
  request.set_code(code);
  const auto answer = co_await Ask<ResRecruitRewards>(
      {"rpc_recruit_bind_code", request, true, std::make_shared<InvitationCode>()});
  if (!answer) co_return false;
  // Recorded before the event is sent, so IsClaimed already knows the rewards in the answer.
  AddRewards(*answer);
  MDEvent_GameRecruiter_bindcode({code, answer->superior()});
  co_return true;
}

Task<bool> Recruiter::ReqReceiveGameRecruitAward(int32_t reward) {
  RecruitGuideAward request;
  request.set_id(reward);
  const auto answer = co_await Ask<ResRecruitRewards>({"rpc_recruit_guide_award", request, true});
  if (!answer) co_return false;
  AddRewards(*answer);
  UpdateRedHot(RedDotType::GameRecruiter);
  co_return true;
}

void Recruiter::AddRewards(const ResRecruitRewards& answer) {
  GameRecruitInfo.Change([&](ResRecruit& info) {
    // Adds what is missing and removes nothing: held rewards 1 and an answer of 1 and 2 give 1 and
    // 2. The check keeps repeated answers from adding duplicates.
    for (const int32_t reward : answer.rewards())
      if (!Contains(info.rewards(), reward)) info.add_rewards(reward);
  });
}

Task<bool> Recruiter::ReqReceiveGrowTask(int32_t cid) {
  const bool claimed = co_await Claim<ReqGrowthTaskAward>("rpc_growth_task_award", cid, &GrowTaskInfo);
  // The row is needed only for the event. If the table lacks it, no event is sent, but the claim
  // still returns true.
  if (const auto row = Utils::Table::Load<DRTask>(cid); claimed && row)
    ChannelLogic::SendShuShuEvent("Recruiter_growth_task", {{"reason", "领取奖励"},
                                                            {"task_name", row->Desc},
                                                            {"task_id", std::to_string(cid)},
                                                            {"recruit_id", std::to_string(row->TargetTask)}});
  co_return claimed;
}

Task<bool> Recruiter::ReqReceiveRecruitTask(int32_t cid) {
  const bool claimed = co_await Claim<ReqRecruitTaskAward>("rpc_recruit_task_award", cid, &RecruitTaskInfo);
  // Recruiting tasks have a table of their own, so this cid must not be looked up in DRTask.
  if (const auto row = Utils::Table::Load<DRRecruitSys>(cid); claimed && row)
    MDEvent_GameRecruiter_task_award({cid, row->Desc});
  co_return claimed;
}

void Recruiter::UpdateGrowTask(const std::string& json) { Merge(GrowTaskInfo, json); }
void Recruiter::UpdateRecruitTask(const std::string& json) { Merge(RecruitTaskInfo, json); }
