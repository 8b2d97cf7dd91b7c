// Rewards for the levels of the hero whom a draw activity features. They can be claimed once in every run.
#include "activity.pb.h"
#include "inventory.pb.h"
#include "localserver/calls/activities/run_records.h"
#include "localserver/claims.h"
#include "localserver/heroes.h"
#include "localserver/records.h"
#include "localserver/schedule.h"
#include "tables/activity_tables.h"
#include "tables/hero_tables.h"

namespace localserver {
namespace {

using namespace proto::activity;

// Compares the level of the player's own hero with the steps of the running activity and pays a
// step that is reached. Claim finds the run, ties the requested step to it and notes the payment
// in that run's entry, which is also what the answer shows. Ends passes the same Claim to the mail
// for an ended run, and NewDay drops the entries of ended runs.
constexpr auto kKind = Const::TableDefine::FestivalActivityType::RoleCultivate;

bool IsReached(CallContext& call, const DRRoleCultivate& step) {
  const auto* hero = FindHero(call, step.Roleid);
  return hero && hero->level() >= step.RoleLV;
}

std::string Claim(CallContext& call) {
  const auto request = call.Read<ActivityRoleCultivateReq>();
  const ActivityRun run = RequireActivity(call, request.act_id(), kKind);
  const auto& step = RowOf<DRRoleCultivate>(request.reward_id());
  // The client names the row, so it must belong to this run's group; otherwise a step of another
  // activity could be paid here.
  Require(step.Group == run.row->RelatId);
  Require(IsReached(call, step), errors::PreNotFinish);
  auto& claims = EntryOfRun<ActivityRoleCultivateDatas>(call, run);
  Require(!claims.reward().contains(step.Id), errors::AlreadyRecieved);

  (*claims.mutable_reward())[step.Id] = Received;
  GrantAward(call, step.Reward, "RoleCultivate");
  return AnswerOfRun<ActivityRoleCultivateRes>(run, claims);
}

void Ends(CallContext& call) {
  for (const ActivityRun& run : EndedRuns(call, kKind)) {
    const auto& steps = Utils::Table::Group(&DRRoleCultivate::Group, run.row->RelatId);
    // The ids go under "reward_id", the member from which Claim takes its step.
    MailInstead(call, run.end, {{Claim, IdsOf(steps), "reward_id", ActivityMember(run)}});
  }
}

void NewDay(CallContext& call) { DropEndedRuns<ActivityRoleCultivateDatas>(call, kKind); }

constexpr CallRow kCalls[] = {
    {"rpc_activity_role_cultivate_info", Record<ActivityRoleCultivateDatas>},
    {"rpc_activity_role_cultivate_reward", Claim},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .ends = Ends, .new_day = NewDay);

}  // namespace localserver
