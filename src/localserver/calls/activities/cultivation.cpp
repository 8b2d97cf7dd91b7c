// Rewards for the levels of the hero whom a draw activity features. They can be claimed once in every run.
#include "activity.pb.h"
#include "inventory.pb.h"
#include "localserver/calls/activities/run_records.h"
#include "localserver/checks.h"
#include "localserver/heroes.h"
#include "localserver/records.h"
#include "localserver/schedule.h"
#include "localserver/wallet.h"
#include "tables/activity_tables.h"
#include "tables/hero_tables.h"

namespace localserver {
namespace {

using namespace proto::activity;

constexpr auto kKind = Const::TableDefine::FestivalActivityType::RoleCultivate;

void NewDay(CallContext& call) { DropEndedRuns<ActivityRoleCultivateDatas>(call, kKind); }

std::string Claim(CallContext& call) {
  const auto request = call.Read<ActivityRoleCultivateReq>();
  const ActivityRun run = RequireActivity(call, request.act_id(), kKind);
  const auto& step = RowOf<DRRoleCultivate>(request.reward_id());
  Require(step.Group == run.row->RelatId);
  const auto* hero = FindHero(call, step.Roleid);
  Require(hero && hero->level() >= step.RoleLV, errors::PreNotFinish);
  auto& claims = EntryOfRun<ActivityRoleCultivateDatas>(call, run);
  Require(!claims.reward().contains(step.Id), errors::AlreadyRecieved);

  (*claims.mutable_reward())[step.Id] = Received;
  GrantAward(call, step.Reward, "RoleCultivate");
  ActivityRoleCultivateRes answer;
  answer.set_act_id(run.row->Id);
  *answer.mutable_data() = claims;
  return ToJson(answer);
}

constexpr CallRow kCalls[] = {
    {"rpc_activity_role_cultivate_info", Record<ActivityRoleCultivateDatas>},
    {"rpc_activity_role_cultivate_reward", Claim},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .new_day = NewDay);

}  // namespace localserver
