// The patrol: rewards that pile up while time passes, and quick patrols that pay at once. Its state is part
// of the level record.
#include "consts.pb.h"
#include "data/idle/patrol_income.h"
#include "data/levels/levels.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "localserver/checks.h"
#include "localserver/records.h"
#include "localserver/store.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "protocol/int_map.h"
#include "tables/idle_reward_tables.h"
#include "task.pb.h"
#include "user.pb.h"

namespace localserver {
namespace {

using Const::GetTableConst;
using Const::TableDefine::PrivilegeType;
using proto::user::LevelInfo;
namespace consts = proto::consts;

Row<DRPatrol> PatrolOf(CallContext& call) {
  return GetDRPatrol(call.player.Get<proto::inventory::RoleList>());
}

// Adds the rounds that have passed since the last call; patrol_count says how many are in. All of them earn
// what the heroes earn now: the screen shows the time and the income of an hour, and players multiply.
void Accrue(CallContext& call) {
  const Row<DRPatrol> patrol = PatrolOf(call);
  if (!patrol || patrol->SingleTime <= 0) return;
  auto& info = call.player.Change<LevelInfo>();
  info.set_patrol_last(std::min(info.patrol_last(), call.now));  // the clock may have been set back
  const int64_t seconds =
      std::min<int64_t>(call.now - info.patrol_last(), GetTableConst(consts::PatrolMaxGainTime));
  auto& waiting = *info.mutable_patrol_reward();
  for (; info.patrol_count() < seconds / patrol->SingleTime; info.set_patrol_count(info.patrol_count() + 1)) {
    // Each of these is an item, a count and a percentage.
    for (const IntList& find : {patrol->SingleRandomReward1, patrol->SingleRandomReward2})
      if (find.size() == 3 && call.random.Below(100) < find[2]) AddTo(waiting, find[0], find[1]);
  }
  if (info.patrol_count() == 0) return;
  for (const auto& [item, count] : patrol->SingleFixedReward) waiting[item] = count * info.patrol_count();
}

void Pay(CallContext& call, const IntMap& found, const std::string& reason) {
  const IntMap reward = WithPatrolBonus(found, Privilege(call, PrivilegeType::PatrolIncome));
  GrantAward(call, reward, reason);
  CountTasks(call, proto::task::PatrolGetGoldCount, reward.Get(Const::GoldID));
}

void Collect(CallContext& call, LevelInfo& info) {
  Require(!info.patrol_reward().empty(), errors::NoRewardFind);
  Pay(call, ToIntMap(info.patrol_reward()), "Patrol");
  info.clear_patrol_reward();
  info.clear_patrol_count();
  info.set_patrol_last(call.now);
  CountTasks(call, proto::task::PatrolGainCount, 1);
}

void PayQuickPatrol(CallContext& call) {
  Require(bool(PatrolOf(call)), errors::ConfigError);
  Pay(call, PatrolOf(call)->QuickOfflineReward, "QuickPatrol");
  CountTasks(call, proto::task::QuickPatrolGainCount, 1);
}

std::string Gain(CallContext& call) {
  Accrue(call);
  auto& info = call.player.Change<LevelInfo>();
  switch (Levels::PatrolGain(PayloadNumber(call))) {
    case Levels::PatrolGain::Collect:
      Collect(call, info);
      break;
    case Levels::PatrolGain::Quick:
      Require(QuickPatrolsLeft(info, Privilege(call, PrivilegeType::FastPatro)) > 0, errors::TimesMaxLimit);
      info.set_patrol_today(info.patrol_today() + 1);
      Spend(call, {{Const::EnergyID, QuickPatrolCost()}}, "QuickPatrol");
      PayQuickPatrol(call);
      break;
    case Levels::PatrolGain::QuickForVideo:
      Require(info.patrol_advert() == 0, errors::TimesMaxLimit);
      info.set_patrol_advert(1);
      PayQuickPatrol(call);
      break;
    default:
      throw Refusal(errors::BadInput);
  }
  return ToJson(info);
}

std::string ShowLevelInfo(CallContext& call) {
  Accrue(call);
  return Record<LevelInfo>(call);
}

// A new player finds a first reward waiting.
void Begin(CallContext& call) {
  if (call.player.Get<LevelInfo>().patrol_last() == 0)
    call.player.Change<LevelInfo>().set_patrol_last(call.now - GetTableConst(consts::PatrolInitTime));
}

void NewDay(CallContext& call) {
  auto& info = call.player.Change<LevelInfo>();
  info.clear_patrol_today();
  info.clear_patrol_advert();
}

constexpr CallRow kCalls[] = {
    {"rpc_level_Info", ShowLevelInfo},
    {"rpc_patrol_gain", Gain},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = Begin, .new_day = NewDay);

}  // namespace localserver
